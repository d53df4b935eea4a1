#pragma once
#include "game/presentation/cameras/race_views.h"

namespace game {

// The views of a race, and the point between the cars that its cameras watch.
class CameraRace : public RaceViews {
 public:
  inline static engine::Ref<CameraRace> inst;
  inline static bool isAnimationFinish = false;   // The intro of a race or drive is over.
  inline static int lastCameraView = kAutomatic;  // The player's choice: that or kOrbit.
  inline static constexpr float runnerHeight = 0.5f;

  bool returningFromZoom = false, followPlayerFromZoom = false;  // A photo finish is over; the player led it.

  void AnimationFinish();
  void CameraAngleView();          // Applies `cameraView`.
  void ChangeCameraBlackScreen();  // Flashes black, to hide a cut.

  void Created() override;
  void Started() override;
  void LateFrame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Object> runner{this, "Runner"};
  engine::Vec3 runnerPos{0};
  bool zoomFinishOnlyOnce = false;

  void MoveRunner(engine::Vec3 playerPos, engine::Vec3 computerPos);
  engine::Sequence ZoomFinishCoroutine();
};

}  // namespace game
