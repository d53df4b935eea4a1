#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The part of the screen where a finger touches the 3D view: it turns the camera, skips an intro, and a
// double tap clears the panels away. Behind popups it shows a still frame in place of the view.
class TouchScreen : public engine::Behaviour {
 public:
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::HitBox> zone{this, "TouchScreen"};
  engine::Wired<engine::Image> myImage{this, "FrozenView"};
  float doubleTapTime = 0, lastTapTime = 0;  // In seconds.
  int doubleTapCount = 0;
  bool canTakeShot = true;      // The view is not frozen.
  bool aPanelIsActive = false;  // A popup covers the view.

  void Touch();
  void SkipStart();
  void CountTaps();
  void ToggleCameraCheck();
  void CheckForTakingPicture();
  engine::Sequence Freeze();
  engine::Sequence Release();
};

}  // namespace game
