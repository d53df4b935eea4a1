#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Decides which camera shows the race.
class CameraRace : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraRace> inst;
  inline static bool isAnimationFinish = false;  // of the camera before the start
  inline static int lastCameraView = 2;          // 1 orbit, 2 automatic
  int cameraView = 0;  // 0 intro, 1 orbit, 2 automatic, 3 results, 5 finish line, 6 finish in slow motion

  void Started() override;
  void LateFrame() override;
  void Disabled() override { isAnimationFinish = false; }

 private:
  engine::Wired<engine::Object> intro1{this, "intro1"}, automaticRaceCamera{this, "automaticRaceCamera"};
  engine::Wired<engine::Object> finishRaceCamera{this, "finishRaceCamera"}, runner{this, "Runner"};
};

}  // namespace game
