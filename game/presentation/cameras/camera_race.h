#pragma once
#include "game/presentation/cameras/race_views.h"

namespace game {

// The views of a race, and the point between the cars that its cameras watch.
class CameraRace : public RaceViews {
 public:
  inline static engine::Ref<CameraRace> inst;
  inline static bool isAnimationFinish = false;  // of the camera before the start, in races and drives
  inline static int lastCameraView = 2;          // 1 orbit, 2 automatic
  inline static constexpr float runnerHeight = 0.5f;

  void AnimationFinish();  // the intro is over
  void CameraAngleView();  // brings the cameras to `cameraView`

  void Created() override;
  void Started() override;
  void LateFrame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Object> runner{this, "Runner"};
  engine::Vec3 runnerPos{0};
  bool zoomFinishOnlyOnce = false, returningFromZoom = false;

  void MoveRunner(engine::Vec3 player, engine::Vec3 computer);
  engine::Sequence ZoomFinishCoroutine();
};

}  // namespace game
