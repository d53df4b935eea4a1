#include "game/online/lobby/multiplayer_panel.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/online/lobby/lobby_scene.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {
BEHAVIOUR(MultiplayerPanel, GoRace, CloseMultiplayer, LanMode, WorldModeRanked, ChangedDistance)

void MultiplayerPanel::Enabled() {
  MenuTemplatePanel::Enabled();
  maintenanceSubscription = GMS::maintenanceChanged.Add(CheckRequirement);
}

void MultiplayerPanel::Disabled() {
  MenuTemplatePanel::Disabled();
  GMS::maintenanceChanged.Remove(maintenanceSubscription);
}

void MultiplayerPanel::CheckRequirement() { GMS::hasRaceRequirement = GMS::potentialChecked; }

void MultiplayerPanel::LanMode() {
  GameSounds::MenuButton();
  ChangedMode(true);
}

void MultiplayerPanel::WorldModeRanked() {
  GameSounds::MenuButton();
  ChangedMode(false);
}

void MultiplayerPanel::ChangedDistance(bool isQuarterMile) {
  GameSounds::MenuButton();
  GMS::lastQuarterMileSelectedForMultiplayer = isQuarterMile;
  ChangedMode(GMS::lanMode);
}

// No difficulty is shown, because the challenger isn't known yet.
void MultiplayerPanel::Progress() {
  difficultyText->object().Parent()->SetActive(false);
  RefreshBonusText();
  ChangedMode(GMS::lastLanModeForMultiplayer);
}

void MultiplayerPanel::RefreshBonusText() {
  rankMatchSpecialText->text = "<sprite=points>" + Tr("MVPointsText");
}

void MultiplayerPanel::ChangeRegion(int region) {
  if (Network::IsRunning()) return;
  auto& regions = platform::Relay::Regions();
  Network::Line().region = region = std::clamp(region, 0, int(regions.size()) - 1);
  engine::Log::Info("Update region to " + regions[size_t(region)]);
}

// Every race of the world mode is ranked.
void MultiplayerPanel::ChangedMode(bool isLanMode) {
  GMS::lanMode = GMS::lastLanModeForMultiplayer = isLanMode;
  GMS::rankedMatch = GMS::lastRankedMatchForMultiplayer = !isLanMode;
  GMS::tierDomain = GMS::lastTierFilterForMultiplayer = false;
  GMS::quarterMile = GMS::lastQuarterMileSelectedForMultiplayer;
  Network::roomCreateTimeout = GMS::multiplayerRoomCreateTimeout;
  Network::roomJoinTimeout = GMS::multiplayerRoomJoinTimeout;
  int region = isLanMode ? MyLobbyManager::regionIndex : GMS::fixedMultiplayerRegionIndex;
  if (region != lastRegion) ChangeRegion(region);
  lastRegion = Network::Line().region;

  auto choose = [](engine::Image& image, bool isChosen) {
    auto color = ColorsAndSprites::selectionColors[isChosen];
    image.color = color;
    if (auto text = image.object().Get<engine::Text>()) text->color = color;
  };
  choose(*lanImage, GMS::lanMode);
  choose(*worldRankedImage, !GMS::lanMode);
  choose(*quarterMileImage, GMS::quarterMile);
  choose(*mileImage, !GMS::quarterMile);
  quarterMileText->text = LobbyScene::DistanceText(true);
  mileText->text = LobbyScene::DistanceText(false);
  GMS::SetActiveSafe(rankMatchSpecialText->object(), !isLanMode);
  modeText->SetKey(GMS::lanMode ? "PrivateRaceText" : "WorldRaceText");
}

MenuTemplatePanel::Requirement MultiplayerPanel::Required() {
  return {.isMet = true, .isKnown = GMS::potentialChecked};
}

void MultiplayerPanel::GoRaceMultiplayer() {
  if (GMS::potentialChecked && MainMenu::menuMultiPlayer && !GMS::loading) EnterRace();
}

void MultiplayerPanel::EnterRace() {
  GameSounds::MenuButton();
  GMS::isMultiPlayer = GMS::raceByTime = true;
  LoadingPanel::inst->StartLoadingMultiplayerLobby();
}

}  // namespace game
