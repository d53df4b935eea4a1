#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What an online race brought.
class MultiplayerResults : public engine::Behaviour {
 public:
  inline static engine::Ref<MultiplayerResults> inst;
  int mvPointsGain = 0, mvPointsGain2 = 0;  // ranked points for the distance and for the time
  inline static int mvPointsCombined = 0, multplayerGainsPointsCombinedWithBonus = 20;
  void StartFunction() {}
};

}  // namespace game
