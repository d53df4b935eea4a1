#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Start lights and race control.
class Race : public engine::Behaviour {
 public:
  inline static engine::Ref<Race> inst;
  inline static bool christmasStart = false;  // the start lights have begun
  inline static bool christmasEnded = false;  // green was given
  inline static bool start = false, finish = false, isRaceFinish = false, resultsPanelOn = false;
  inline static bool falseStart = false, falseStartOn = false;
  inline static bool canShift = false;  // gear and nitro requests count
  inline static bool launch = false;    // the launch was graded
  inline static bool nitroUsed = false;
  inline static bool boostFirstTime = false, cameraFirstTime = false,
                     detailsFirstTime = false;  // hints shown

  void RedLightOffStart() {}
};

}  // namespace game
