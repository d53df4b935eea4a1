#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The chief mechanic's dialogs.
class ScenarioMecano : public engine::Behaviour {
 public:
  inline static engine::Ref<ScenarioMecano> inst;
  inline static bool introductionDone = false, introTestDriveDone = false;
  void MecanoScenarioAccept() {}  // turns the page
};
}  // namespace game
