#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The pause menu of a race.
class PauseMainPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<PauseMainPanel> inst;

  void Resume();
  void Quit();
  void TakeScreenShotButton();
  void CameraAngle();

  // The pause menu takes the place of everything that belongs to the running race.
  static void SwitchCanvases(bool paused);

  void Created() override { inst = this; }
  void Enabled() override { ShowView(); }

 private:
  engine::Wired<engine::Text> cameraButton{this, "CameraAngle"};
  engine::Ref<engine::Object> cameraScreenShot;

  void ShowView();
};

}  // namespace game
