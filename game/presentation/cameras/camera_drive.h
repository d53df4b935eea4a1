#pragma once
#include "game/presentation/cameras/race_views.h"

namespace game {

// The views of the test drive and of solo challenges.
class CameraDrive : public RaceViews {
 public:
  inline static engine::Ref<CameraDrive> inst;
  inline static int lastCameraView = 2;  // of solo challenges: 1 orbit, 2 automatic
  engine::Setting<bool> isInTestDrive{this, "isInTestDrive"};

  void AnimationFinish();  // the intro is over

  void Created() override;
  void LateFrame() override;

 private:
  engine::Wired<engine::Object> runner{this, "RunnerForCamera", false};

  void Show();
};

}  // namespace game
