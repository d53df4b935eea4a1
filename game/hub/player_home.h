#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The hub and its carousel of cars.
class PlayerHome : public engine::Behaviour {
 public:
  inline static engine::Ref<PlayerHome> inst;
  inline static int carDisplay = 0;  // on show; 0 the project car
  inline static bool carSpecFirstTime = false, fullScreenFirstTime = false, currencyFirstTime = false,
                     redeemFirstTime = false, helpFirstTime = true;  // hints shown
  bool isAnimationFinish = false;                                    // of the camera at the start

  void Race();
  void Created() override;
  void Started() override;
  void Frame() override;
};

}  // namespace game
