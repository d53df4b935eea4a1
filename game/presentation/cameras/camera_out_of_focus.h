#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// While a popup covers the 3D view, a blurred still frame stands in for it and the main camera rests.
// TouchScreen decides when the view is covered.
class CameraOutOfFocus : public engine::Behaviour {
 public:
  void SetCovered(bool isCovered);  // Call every frame.

  void Started() override { myImage->enabled = false; }

 private:
  engine::Wired<engine::Image> myImage{this, "OutOfFocusImage"};
  bool canTakeShot = true;  // No still frame is shown or being taken.
  bool aPanelIsActive = false;

  engine::Sequence TakeTexture();
  engine::Sequence ReleaseTexture();
};

}  // namespace game
