#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Brings every scene to the quality that the player chose, or that the device keeps up with.
class Quality_Settings : public engine::Behaviour {
 public:
  inline static engine::Ref<Quality_Settings> inst;
  void SetQuality(int quality);  // 0..3

  void Enabled() override;
  void Disabled() override { inst = nullptr; }
};

}  // namespace game
