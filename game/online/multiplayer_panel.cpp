#include "game/online/multiplayer_panel.h"

#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(MultiplayerPanel, GoRace, Close, ChangedMode, ChangedDistance)

void MultiplayerPanel::ChangedMode(bool isLanMode) {
  GameSounds::MenuButton();
  GMS::lastLanModeForMultiplayer = isLanMode;
  Refresh();
}

void MultiplayerPanel::ChangedDistance(bool isQuarterMile) {
  GameSounds::MenuButton();
  GMS::lastQuarterMileSelectedForMultiplayer = isQuarterMile;
  Refresh();
}

// Nobody knows how good the other one will be.
void MultiplayerPanel::Progress() {
  difficultyText->object().Parent()->SetActive(false);
  Refresh();
}

// Against the world every race counts.
void MultiplayerPanel::Refresh() {
  GMS::lanMode = GMS::lastLanModeForMultiplayer;
  GMS::rankedMatch = GMS::lastRankedMatchForMultiplayer = !GMS::lanMode;
  GMS::tierDomain = GMS::lastTierFilterForMultiplayer = false;
  GMS::quarterMile = GMS::lastQuarterMileSelectedForMultiplayer;
  auto choose = [](engine::Image& image, bool isChosen) {
    auto color = ColorsAndSprites::selectionColors[isChosen];
    image.color = color;
    if (auto text = image.object().Get<engine::Text>()) text->color = color;
  };
  choose(*lanImage, GMS::lanMode);
  choose(*worldRankedImage, !GMS::lanMode);
  choose(*quarterMileImage, GMS::quarterMile);
  choose(*mileImage, !GMS::quarterMile);
  quarterMileText->text = GMS::kph ? "402 " + GMS::fullDistanceText : "1/4 " + Tr("mile");
  mileText->text = GMS::kph ? "804 " + GMS::fullDistanceText : "1/2 " + Tr("mile");
  modeText->SetKey(GMS::lanMode ? "PrivateRaceText" : "WorldRaceText");
}

MenuTemplatePanel::Requirement MultiplayerPanel::Required() {
  return {.isMet = true, .isKnown = GMS::potentialChecked};
}

void MultiplayerPanel::Start() {
  GameSounds::MenuButton();
  GMS::isMultiPlayer = GMS::raceByTime = true;
  LoadingPanel::inst->StartLoadingMultiplayerLobby();
}

}  // namespace game
