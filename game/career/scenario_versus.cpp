#include "game/career/scenario_versus.h"

#include <algorithm>

#include "game/hub/colors_and_sprites.h"
#include "game/hub/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/loading_panel.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(ScenarioVersus, VersusScenarioAccept)

bool ScenarioVersus::Open(Kind kind) {
  int tier = GMS::currentStage;
  const bool isRead[] = {GMS::bossIntro[tier], false, GMS::bossDefeatedAlreadyShown[tier]};
  if (isRead[kind]) return false;
  versusScenarioNumber = 3 * (tier - 1) + kind;
  return GMS::openVersusScenario = InstantiatePanel::scenarioVersusPanel.Show();
}

void ScenarioVersus::Enabled() {
  SpeakerPanel::Enabled();
  page = 0;
  std::string tier = std::to_string(Tier());
  nameText->text = GMS::bossName[Tier()];
  titleText->SetKey("Challenger" + tier);
  computerImage->sprite = "boss" + tier;
  computerImage->color = ColorsAndSprites::stageColors[Tier()];
}

std::string ScenarioVersus::Words() {
  static constexpr const char* kKinds[] = {"Intro", "Challenger", "Finish"};
  versusTouchText->text = std::to_string(page + 1) + "/" + std::to_string(Pages());
  return Localizatron::Translate("Stage" + std::to_string(Tier()) + kKinds[versusScenarioNumber % 3] +
                                 "MainText" + std::to_string(page + 1));
}

void ScenarioVersus::VersusScenarioAccept() {
  if (!GMS::openVersusScenario) return;
  GameSounds::inst->EntrySound();
  if (++page < Pages()) return SayNext();

  GMS::openVersusScenario = false;
  switch (versusScenarioNumber % 3) {
    case kIntroduction:
      GMS::bossIntro[Tier()] = true;
      break;
    case kChallenge:
      Race();
      break;
    default:
      GMS::bossDefeatedAlreadyShown[Tier()] = true;
  }
  GMS::SaveMVChampionShip();
  InstantiatePanel::DisableScenarioVersusPanel();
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
