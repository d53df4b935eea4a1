#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Decides which camera shows a drive. The screens and the course of the race set the view.
class RaceViews : public engine::Behaviour {
 public:
  enum { kIntro, kOrbit, kAutomatic, kResults, kFinish = 5, kZoomFinish };
  int cameraView = kIntro;

  int Order() const override { return 10; }

 protected:
  void ShowView(int& lastCameraView);

 private:
  bool resultsAreOn = false;
  float waitForResultCamera = 0;  // s in the results
};

}  // namespace game
