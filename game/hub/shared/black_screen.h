#pragma once
#include "engine/core/behaviour.h"

namespace engine {
class Image;
}

namespace game {
// The black overlay of a scene. It fades the scene in, dims it to 80 % behind a popup, and covers a change of
// the camera for a moment.
class BlackScreen : public engine::Behaviour {
 public:
  inline static engine::Ref<BlackScreen> inst;
  inline static bool isFinish = true;  // The scene has faded in, so its panels may move and take touches.

  bool startFadeOut = false, startFadeIn = false;

  void BlackScreenEnabled();             // Dims the screen behind a popup.
  void BlackScreenDisabled();            // Clears the dim.
  void CameraChange();                   // Flashes black.
  void FadeFrom(float alpha);            // Clears what is that dark, unless a popup dims it on from there.
  void LieUnder(engine::Object* popup);  // Dims right under a popup, and no longer for null.
  void SetAlpha(float value);            // A fade goes on from there.
  void TurnOffImage();                   // Ends all fades and hides the overlay for good.

  void Created() override;
  void Frame() override;

 private:
  bool isDimming = false;
  engine::Ref<engine::Image> blackScreen;
};
}  // namespace game
