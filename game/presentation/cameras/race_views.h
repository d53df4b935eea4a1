#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What the directors of races and drives share: it turns `cameraView`, which the screens and the race set,
// into switches of the camera rig.
class RaceViews : public engine::Behaviour {
 public:
  enum { kIntro, kOrbit, kAutomatic, kResults, kFinish = 5, kZoomFinish };
  int cameraView = kIntro;

  engine::Sequence WaitForResultCamera();  // Does the work of the results view without changing the view.

  int Order() const override { return 10; }

 protected:
  void ShowView(int& lastCameraView);

 private:
  void ShowResults();
  bool camResultsOnlyOnce = false;
  float waitForResultCamera = 0;  // Seconds in the results view.
};

}  // namespace game
