#pragma once
#include "engine/core/behaviour.h"
#include "platform/payments.h"

namespace game {
class MV2InApp : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2InApp> inst;
  static bool IsInitialized() { return platform::Payments::Get().IsReady(); }
  void CheckPrices() {}
  void Created() override { inst = this; }
};
}  // namespace game
