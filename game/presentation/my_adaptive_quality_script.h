#pragma once
#include "engine/core/behaviour.h"

namespace game {

class MyAdaptiveQualityScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyAdaptiveQualityScript> inst;
  void StartAverage() {}
  void ResolveNewQuality() {}
};

}  // namespace game
