#include "game/career/scenario_versus.h"

#include "engine/scene/document.h"
#include "game/hub/instantiate_panel.h"
#include "game/state/gms.h"

namespace game {
bool ScenarioVersus::Open(Kind kind) {
  if (!engine::Document::Exists(InstantiatePanel::scenarioVersusPanel.path)) return false;
  versusScenarioNumber = 3 * (GMS::currentStage - 1) + kind;
  GMS::openVersusScenario = true;
  InstantiatePanel::InstantiateVersusPanel();
  return true;
}
}  // namespace game
