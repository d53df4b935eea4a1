#pragma once
#include "engine/core/behaviour.h"

namespace engine {
class Image;
}

namespace game {
// The black picture over a scene's interface: the scene clears from it, a popup lies on it at 80 %, a change
// of the camera hides behind it for a moment.
class BlackScreen : public engine::Behaviour {
 public:
  inline static engine::Ref<BlackScreen> inst;
  inline static bool isFinish = true;  // the scene has cleared: its panels may move and take touches

  bool startFadeOut = false, startFadeIn = false;

  void BlackScreenEnabled();               // dims what is behind a popup
  void BlackScreenDisabled();              // and clears it again
  void CameraChange();                     // a flash
  void StayBehind(engine::Object& popup);  // dims it at once, for a popup that comes back to the front
  void TurnOffImage();                     // ends all fades, for a scene that opens in its own way

  void Created() override;
  void Frame() override;

 private:
  void SetAlpha(float value);
  engine::Ref<engine::Image> blackScreen;
};
}  // namespace game
