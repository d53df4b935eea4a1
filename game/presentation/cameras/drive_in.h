#pragma once
#include <array>

#include "engine/core/behaviour.h"

namespace game {

// The shots in which a car rolls onto the stage: fixed cameras that drift, one after another by how far the
// car is.
class DriveIn {
 public:
  struct Shot {
    float until;  // m along z
    float turn;   // degrees a second
    float move;   // m/s along z
  };
  static constexpr int kShots = 4;

  explicit DriveIn(const std::array<Shot, kShots>& shots) : shots(shots) {}
  // Takes the camera to the shot of a car at `carZ`; true once the car has passed the last one.
  bool Play(float carZ, const engine::WiredList<engine::Object>& cameras, engine::Object& camera);
  void Mirror() { direction = -1; }
  int shot = 0;

 private:
  const std::array<Shot, kShots>& shots;
  bool isArmed = false;  // the car was seen where it starts
  float direction = 1;
};

}  // namespace game
