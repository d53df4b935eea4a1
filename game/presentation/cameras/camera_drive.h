#pragma once
#include "game/presentation/cameras/race_views.h"

namespace game {

// The views of the test drive and of solo challenges.
class CameraDrive : public RaceViews {
 public:
  inline static engine::Ref<CameraDrive> inst;
  inline static int lastCameraView = kAutomatic;  // The choice in solo challenges: that or kOrbit.
  engine::Setting<bool> isInTestDrive{this, "isInTestDrive"};

  void AnimationFinish();  // Ends the intro.

  void Created() override;
  void LateFrame() override;

 private:
  engine::Wired<engine::Object> runner{this, "RunnerForCamera", false};

  void Show();
};

}  // namespace game
