#include "game/hub/sub_selection_panel.h"

#include <algorithm>

#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/career/objectif_panel.h"
#include "game/garage/car_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race_solo.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_home_panel.h"

namespace game {
BEHAVIOUR(SubSelectionPanel, ShowTab)

namespace {
constexpr const char* kPanels[] = {"UI/SubSelection/CarPanel", "UI/SubSelection/LeaderboardsPanel",
                                   "UI/SubSelection/SettingsPanel", "UI/SubSelection/RedeemMedalPanel",
                                   "UI/SubSelection/ObjectifPanel"};
}

void SubSelectionPanel::Created() {
  inst = this;
  object().rectangle->anchoredPosition = engine::Vec2(GMS::leftPanelPosition);
  column->rectangle->anchoredPosition = engine::Vec2(GMS::leftSubPanelPosition);
  Choose(kSpecifications);
  ObjectifPanel::CheckIfThereIsAnUnClaimedObjectif();
}

void SubSelectionPanel::Started() {
  if (!GMS::drive) InstantiateCarPanelForTheFirstTime();
}

void SubSelectionPanel::Disabled() { CarPanel::showTabMenu = false; }

void SubSelectionPanel::Frame() {
  openerIcon->sprite = CarPanel::showTabMenu ? "close" : "menu";
  // Elsewhere the menu belongs to the screen, and the back key leaves at once.
  opener->key = GMS::playerHome && CarPanel::showTabMenu ? "Escape" : "";
  if (CarPanel::showTabMenu && chosenTab == kSpecifications) InstantiateCarPanelForTheFirstTime();
  if (!BlackScreen::isFinish) return;
  bool isWanted = !GMS::cameraCheck && !GMS::openRefill && !GMS::openHelperScenario &&
                  (!GMS::drive || (CameraRace::isAnimationFinish && !RaceSolo::challengeFinish)) &&
                  (!GMS::playerHome || PlayerHome::inst->isAnimationFinish);
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition, isWanted, false,
                      GMS::normalPanelSpeed);
  GMS::TranslatePanel(column->rectangle, GMS::leftSubPanelPosition, GMS::zeroPosition, CarPanel::showTabMenu,
                      false, GMS::subPanelSpeed);
}

// ---------------------------------------------------------------- tabs

void SubSelectionPanel::ShowTab(int tab) {
  GameSounds::EntrySound();
  Choose(tab);
  if (!panels[size_t(tab)] && engine::Templates::Exists(kPanels[tab]))
    panels[size_t(tab)] = engine::Templates::Create(kPanels[tab], panelParent.Get());
  for (size_t i = 0; i < kTabs; ++i)
    if (panels[i]) GMS::SetActiveSafe(panels[i], int(i) == tab);
  if (tab == kRedeemMedal && GMS::playerHome) TutorialHomePanel::Done(TutorialHomePanel::kRedeem);
}

void SubSelectionPanel::Choose(int tab) {
  chosenTab = tab;
  for (int i = 0; i < int(tabs.size()); ++i)
    tabs[size_t(i)]->color = ColorsAndSprites::selectionColors[i == tab];
}

void SubSelectionPanel::InstantiateCarPanelForTheFirstTime() {
  if (!panels[kSpecifications] && engine::Templates::Exists(kPanels[kSpecifications]))
    panels[kSpecifications] = engine::Templates::Create(kPanels[kSpecifications], panelParent.Get());
}

// ---------------------------------------------------------------- badges

void SubSelectionPanel::RefreshNotificationCount(int count) {
  specNotificationCount = count;
  specNotificationText->text = std::to_string(count);
  RefreshTotal();
}

void SubSelectionPanel::Refreshed() {
  redeemMedalNotificationText->text = std::to_string(GMS::bronzeMedalNotification() + GMS::freeRedeemMedal);
}

void SubSelectionPanel::RefreshObjectifNotification() {
  objectifNotificationCount = ObjectifPanel::unClaimedObjectif;
  objectifNotificationText->text = std::to_string(objectifNotificationCount);
  RefreshTotal();
}

// The total leaves out the medals.
void SubSelectionPanel::RefreshTotal() {
  mainNotificationText->text = std::to_string(specNotificationCount + objectifNotificationCount);
}

}  // namespace game
