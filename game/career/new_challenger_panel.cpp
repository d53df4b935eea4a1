#include "game/career/new_challenger_panel.h"

#include "engine/core/random.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(NewChallengerPanel, AcceptNewChallenger, CloseNewChallenger)

// The driver and the prize stay the same for the whole visit of the map.
void NewChallengerPanel::Created() {
  showInterstitial = false;
  randomReward = Reward::Draw(Reward::kMechanicTune, Reward::kGold);
  int boss = engine::Random::Range(1, GMS::maxStage + 1);
  newChallengerImage->sprite = ColorsAndSprites::bossSprites[boss - 1];
  newChallengerImage->color = ColorsAndSprites::stageColors[boss];
}

std::string NewChallengerPanel::Words() { return Tr("NewChallengerMainText"); }

void NewChallengerPanel::AcceptNewChallenger() {
  if (GMS::loading) return;
  GameSounds::MenuButton();
  MainMenu::inst->GoNewChallenger();
  GMS::raceForMedal = false;
  GMS::quarterMile = GMS::RandomBool();
  GMS::raceByTime = false;
  CameraRace::isAnimationFinish = false;
  InstantiateMainMenuPanel::DisableNewChallengerPanel();
  LoadingPanel::inst->StartLoadingRace();
}

void NewChallengerPanel::CloseNewChallenger() {
  GameSounds::CancelSound();
  MainMenu::menuChallenger = false;
  InstantiateMainMenuPanel::DisableNewChallengerPanel();
}
}  // namespace game
