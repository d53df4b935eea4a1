#include "engine/core/behaviour.h"
#include "game/career/event_completed_panel.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/notification_panel.h"
#include "game/career/scenario_versus.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"

namespace game {
// Opens by a button what the career brings now and then.
class CareerGallery : public engine::Behaviour {
 public:
  void LevelUp() { GMS::LevelUp(), InstantiatePanel::InstantiateLevelUpPanel(); }
  void Complete(const std::string& event) {
    MainMenu::Choose(&MapEvent::Named(event));
    GMS::raceForMedal = true;
    EventCompletedPanel::OwePrize();
    InstantiatePanel::InstantiateEventCompletedPanel();
  }
  void Welcome(int level) {
    NotificationPanel::reward = level;
    InstantiatePanel::InstantiateNotificationPanel();
  }
  void Boss(int tier) {
    GMS::currentStage = tier;
    ScenarioVersus::Open(ScenarioVersus::kIntroduction);
  }
  void Lose(bool tournament) {
    GMS::tournamentCurrentMoneyPot = GMS::mvCurrentMoneyPot = 12500;
    GMS::tournamentCurrentXpPot = GMS::mvCurrentXpPot = 430;
    tournament ? InstantiatePanel::InstantiateTournamentResultsPanel()
               : InstantiatePanel::InstantiateMVResultsPanel();
  }
  void AllTiers() {  // the map with the two that aren't offered yet
    GMS::maxStage = 7, GMS::stage = 7;
    GMS::hasUnlockTier6 = GMS::hasUnlockTier7 = true;
    for (int tier = 2; tier <= 7; ++tier) GMS::showedFirstTimeZone[tier] = true;
    LoadingPanel::inst->StartLoadingMainMenu();
  }
  void Forfeit() { InstantiateMainMenuPanel::InstantiateTournamentForfeitPanel(); }
  void Challenger() { InstantiateMainMenuPanel::InstantiateNewChallengerPanel(); }
};
BEHAVIOUR(CareerGallery, LevelUp, Complete, Welcome, Boss, Lose, AllTiers, Forfeit, Challenger)
}  // namespace game
