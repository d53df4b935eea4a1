#pragma once

namespace game {
// The manager's dialogs.
struct ScenarioHelper {
  inline static int helperScenarioNumber = 0;
  inline static bool helperScenario0Done = false, helperScenario1Done = false, helperScenario2Done = false;
  inline static bool helperScenario3Done = false, helperScenario4Done = false, helperScenario5Done = false;
};
}  // namespace game
