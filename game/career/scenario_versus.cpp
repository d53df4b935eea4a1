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
BEHAVIOUR(ComputerScenarioPanel)

void ComputerScenarioPanel::Enabled() { object().Get<engine::Animator>()->Play(); }

bool ScenarioVersus::Open(int tier, Kind kind) {
  versusScenarioNumber = 3 * (tier - 1) + kind;
  InstantiatePanel::InstantiateVersusPanel();
  return InstantiatePanel::scenarioVersusPanel.IsActive();
}

bool ScenarioVersus::BossIntro() {
  return !GMS::bossIntro[GMS::currentStage] && Open(GMS::currentStage, kIntroduction);
}

bool ScenarioVersus::BossChallenged() { return Open(GMS::currentStage, kChallenge); }

bool ScenarioVersus::BossDefeated() {
  return !GMS::bossDefeatedAlreadyShown[GMS::currentStage] && Open(GMS::currentStage, kDefeat);
}

bool ScenarioVersus::OpenMissedDefeat() {
  for (int tier = 1; tier <= 7; ++tier)
    if (GMS::bossDefeated[tier] && !GMS::bossDefeatedAlreadyShown[tier]) return Open(tier, kDefeat);
  return false;
}

void ScenarioVersus::Enabled() {
  std::string tier = std::to_string(Tier());
  titleText->SetKey("Challenger" + tier);
  computerImage->sprite = "boss" + tier;
  computerImage->color = ColorsAndSprites::stageColors[Tier()];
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

// The boss race costs oil. In tiers 6 and 7 it is run over half a mile.
void ScenarioVersus::Race() {
  GMS::oilLife = std::max(GMS::oilLife - GMS::oilCost, 0.f);
  GMS::quarterMile = GMS::currentStage < 6;
  GMS::raceByTime = false;
  CameraRace::isAnimationFinish = false;
  LoadingPanel::inst->StartLoadingRace();
}
}  // namespace game
