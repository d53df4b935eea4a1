#pragma once
#include <array>

#include "engine/core/behaviour.h"

namespace game {

// The shots in which a car rolls onto the stage. The car's position chooses among four cameras that drift.
class DriveIn {
 public:
  struct Shot {
    float until;          // The car's z at which the shot ends.
    float turn;           // Degrees per second.
    float move;           // Metres per second along z.
    bool goesOn = false;  // From where the camera before it has drifted to.
  };
  static constexpr int kShots = 4;

  DriveIn(const std::array<Shot, kShots>& shots, float start) : shots(shots), start(start) {}
  bool IsOver(float carZ);  // Chooses the shot, and returns whether the car has passed the last one.
  void Play(const engine::WiredList<engine::Object>& cameras, engine::Object& camera);

 private:
  const std::array<Shot, kShots>& shots;
  float start;  // The shots wait until the car has been seen behind this z.
  bool isArmed = false;
  int cameraView = 0;
};

}  // namespace game
