#include "game/career/scenario_versus.h"

#include "game/hub/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
bool ScenarioVersus::Open(Kind kind) {
  versusScenarioNumber = 3 * (GMS::currentStage - 1) + kind;
  return GMS::openVersusScenario = InstantiatePanel::scenarioVersusPanel.Show();
}
}  // namespace game
