#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The test drive's pause and screenshot buttons.
class MyFrameStepper : public engine::Behaviour {
 public:
  void TogglePause();
  void TakeScreenshot();

  void Created() override { ShowPause(); }
  void Frame() override;

 private:
  engine::Wired<engine::Image> buttonImage{this, "Pause"};
  engine::Wired<engine::Text> pauseText{this, "Pause"};
  engine::Ref<engine::Object> cameraScreenShot;
  bool lastPause = false;

  void ShowPause();
};

}  // namespace game
