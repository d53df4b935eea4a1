#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/presentation/cameras/camera_out_of_focus.h"

namespace game {

// The part of the screen where a finger touches the 3D view: it turns the camera, skips an intro, and a
// double tap clears the panels away. Behind popups it has CameraOutOfFocus freeze the view.
class TouchScreen : public engine::Behaviour {
 public:
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::HitBox> zone{this, "TouchScreen"};
  engine::Wired<CameraOutOfFocus> outOfFocus{this, "OutOfFocusImage"};
  float doubleTapTime = 0, lastTapTime = 0;  // In seconds.
  float countsFrom = 0;                      // Taps before that go on from those on the loading screen.
  int doubleTapCount = 0;

  void Touch();
  void SkipStart();
  void CountTaps();
  void ToggleCameraCheck();
  void CheckForTakingPicture();
};

}  // namespace game
