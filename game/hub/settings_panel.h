#pragma once
#include "engine/core/behaviour.h"

namespace game {
class SettingsPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<SettingsPanel> inst;
  inline static bool disclaimer = false;  // open
  void ResetTutorials() {}
  void CloseDisclaimer() {}
};
}  // namespace game
