#include "game/career/scenario_versus.h"

#include <algorithm>

#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(ScenarioVersus, Accept, Skip)

bool ScenarioVersus::Open(Kind kind) {
  int tier = GMS::currentStage;
  const bool isRead[] = {GMS::bossIntro[tier], false, GMS::bossDefeatedAlreadyShown[tier]};
  if (isRead[kind]) return false;
  versusScenarioNumber = 3 * (tier - 1) + kind;
  return InstantiatePanel::scenarioVersusPanel.Show();
}

bool ScenarioVersus::OpenMissedDefeat() {
  for (int tier = 1; tier <= 7; ++tier) {
    if (!GMS::bossDefeated[tier] || GMS::bossDefeatedAlreadyShown[tier]) continue;
    versusScenarioNumber = 3 * (tier - 1) + kDefeat;
    return InstantiatePanel::scenarioVersusPanel.Show();
  }
  return false;
}

void ScenarioVersus::Enabled() {
  std::string tier = std::to_string(Tier());
  titleText->SetKey("Challenger" + tier);
  computerImage->sprite = "boss" + tier;
  computerImage->color = ColorsAndSprites::stageColors[Tier()];
  computerImage->object().Get<engine::Animator>()->Play();
  ScenarioPanel::Enabled();
}

std::string ScenarioVersus::Speaker() { return GMS::bossName[Tier()]; }

std::string ScenarioVersus::Page(int page) {
  static constexpr const char* kKinds[] = {"Intro", "Challenger", "Finish"};
  return Tr("Stage" + std::to_string(Tier()) + kKinds[Now()] + "MainText" + std::to_string(page + 1));
}

void ScenarioVersus::Finish() {
  if (Now() == kIntroduction) GMS::bossIntro[Tier()] = true;
  if (Now() == kDefeat) GMS::bossDefeatedAlreadyShown[Tier()] = true;
  GMS::SaveMVChampionShip();
  InstantiatePanel::DisableScenarioVersusPanel();
  if (Now() == kChallenge) Race();
}

// His race costs oil, and late bosses want half a mile.
void ScenarioVersus::Race() {
  GMS::oilLife = std::max(GMS::oilLife - GMS::oilCost, 0.f);
  GMS::quarterMile = GMS::currentStage < 6;
  GMS::raceByTime = false;
  CameraRace::isAnimationFinish = false;
  LoadingPanel::inst->StartLoadingRace();
}
}  // namespace game
