#pragma once

namespace game {
// The chief mechanic's dialogs.
struct ScenarioMecano {
  inline static bool introductionDone = false, introTestDriveDone = false;
};
}  // namespace game
