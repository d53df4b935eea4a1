/*
 * Button handlers that put the game into a career situation on demand. Most first write the shared
 * static state that describes the situation, then open the panel or load the scene for it. They
 * change the game's real state, and nothing here puts it back afterwards.
 */
#include "engine/core/behaviour.h"
#include "game/career/event_completed_panel.h"
#include "game/career/main_menu.h"
#include "game/career/map_event.h"
#include "game/career/notification_panel.h"
#include "game/career/requirement_script.h"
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
    // The level is passed through the panel's static field, so it is set before the panel is
    // created.
    NotificationPanel::reward = level;
    InstantiatePanel::InstantiateNotificationPanel();
  }
  void Boss(int tier) {
    GMS::currentStage = tier;
    ScenarioVersus::BossIntro();
  }
  void Lose(bool tournament) {
    // Both kinds of race get the same pots, so the argument decides only which results panel
    // opens.
    GMS::tournamentCurrentMoneyPot = GMS::mvCurrentMoneyPot = 12500;
    GMS::tournamentCurrentXpPot = GMS::mvCurrentXpPot = 430;
    tournament ? InstantiatePanel::InstantiateTournamentResultsPanel()
               : InstantiatePanel::InstantiateMVResultsPanel();
  }
  void AllTiers() {  // the map with the two that aren't offered yet
    GMS::maxStage = 7, GMS::stage = 7;
    GMS::hasUnlockTier6 = GMS::hasUnlockTier7 = true;
    // The tier number itself is the index, so entries 2 to 7 are marked, before the main menu
    // loads.
    for (int tier = 2; tier <= 7; ++tier) GMS::showedFirstTimeZone[tier] = true;
    LoadingPanel::inst->StartLoadingMainMenu();
  }
  // Lists the requirements that no item of the game uses yet.
  void SpareRequirements() {
    using Script = RequirementScript;
    auto line = [](bool isMet, const std::string& text) {
      return (isMet ? "<sprite=check>" : "<sprite=lock>") + text + "    ";
    };
    // Starts from an empty text, so that a second press rebuilds the list instead of lengthening
    // it.
    requirementsText->text.clear();
    // Walks the tasks by their enum values, both ends included, so a task added between these two
    // is listed as well.
    for (int i = Script::kGhostAttack; i <= Script::kTopSpeedAttack; ++i)
      requirementsText->text += line(Script::CheckForRequirement(Script::Task(i)),
                                     Script::CheckForRequirementString(Script::Task(i)));
    // Tiers 6 and 7 share one entry, which gets the check mark only when both are unlocked.
    requirementsText->text +=
        line(GMS::hasUnlockTier6 && GMS::hasUnlockTier7, Script::CheckForRequirementStage6And7String());
  }
  void OfferTier(int tier) {
    GMS::purchaseTier = tier;
    InstantiatePanel::InstantiatePurchaseTierPanel();
  }
  void Forfeit() { InstantiateMainMenuPanel::InstantiateTournamentForfeitPanel(); }
  void Challenger() { InstantiateMainMenuPanel::InstantiateNewChallengerPanel(); }

 private:
  engine::Wired<engine::Text> requirementsText{this, "requirementsText"};
};
BEHAVIOUR(CareerGallery, LevelUp, Complete, Welcome, Boss, Lose, AllTiers, Forfeit, Challenger,
          SpareRequirements, OfferTier)
}  // namespace game
