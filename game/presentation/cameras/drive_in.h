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

  DriveIn(const std::array<Shot, kShots>& shots, float start) : shots(shots), start(start) {}
  // Takes the camera to the shot of a car at `carZ`; true once the car has passed the last one.
  bool Play(float carZ, const engine::WiredList<engine::Object>& cameras, engine::Object& camera);
  int shot = 0;

 private:
  const std::array<Shot, kShots>& shots;
  float start;           // m along z
  bool isArmed = false;  // the car was seen behind it
};

}  // namespace game
