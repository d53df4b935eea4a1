#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/core/event.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/requested_popups.h"
#include "game/state/numbered.h"

namespace game {
struct MapEvent;
struct SoloChallenge;

// Whether an event is the chosen one. At most one is: setting one to true replaces the other.
class EventChoice {
 public:
  EventChoice() = default;
  EventChoice(const EventChoice&) = delete;
  operator bool() const { return chosen == this; }
  bool operator=(bool isOn) {
    if (isOn || chosen == this) chosen = isOn ? this : nullptr;
    return isOn;
  }
  inline static const EventChoice* chosen = nullptr;
};

// The world map. The event being entered stays chosen through the race, so that its panel is open again
// afterwards, until the player is back in the hub. map_event.h has a row for each.
class MainMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<MainMenu> inst;
  inline static EventChoice menuRace, menuLadder, menuTournament, menuTier, menuMV, menuChallenger, menuDaily,
      menuWeekEnd, menuCarAttack, menuCosmeticAttack, menuGhostAttack, menuTuneAttack, menuManualAttack,
      menuTimeAttack, menuTimeAttackMile, menuAccelerationAttack, menuSpeedAttack, menuMultiPlayer;
  // The map has no event for these.
  inline static EventChoice menuDrive, menuUpgrades, menuBodyShop, menuLeader;
  inline static bool firstTime = true;  // The map has not been shown yet in this run.
  // The next challenger of each tier. These refer to the counters of GMS, so they are never out of date.
  static const PerTier<int>&ladderCurrentChallengerRef, &tournamentCurrentChallengerRef,
      &tierCurrentChallengerRef, &mvCurrentChallengerRef;
  static bool IsAnEventChosen() { return EventChoice::chosen != nullptr; }
  // In a solo challenge the player races alone, against a time or a speed.
  static bool IsSoloChallenge();
  static bool aPanelIsActive() { return IsAnEventChosen() && !menuChallenger; }
  static void Choose(const MapEvent* event);  // Null: none.
  static void AccessBracketHp();              // Checks whether the car's potential fits the event.
  inline static int totalUpgradesAvailable = 0;
  inline static bool bodyshopFirstTime = false, garageCreateCarFirstTime = false, garageFirstTime = false,
                     testDriveFirstTime = false;  // The hub has shown these hints.

  // How hard the chosen event is: 0 not known yet, 1 very easy .. 5 very hard. It is rated anew in each frame
  // until difficultyFinished.
  inline static int difficulty = 0;
  inline static std::string difficultyText;
  inline static engine::Color difficultyColor{0, 0, 0, 0};
  inline static float difficultyImageFillAmount = 0;
  inline static bool difficultyFinished = false;
  inline static engine::Event<> difficultyChanged;

  bool animatePanel = false;  // Popups wait while the camera flies to a zone.
  engine::Color glowColor;    // The pulsing colour of the current challenger's bar.

  void Enter(const std::string& event);  // Called by the event's button.
  void GoNewChallenger();
  void Rate();                             // Finds out how hard the chosen event is, if that is known yet.
  void MainMenuBack();                     // Returns to the hub.
  void JustPurchasedZone(int tier);        // Reveals tier 6 or 7.
  void HandleTutorialCauseOfLoadedGame();  // Call it after a saved game was loaded.

  int Order() const override { return -1; }  // It runs before the panels.
  void Created() override;
  void Started() override;
  void Frame() override;
  void LateFrame() override;
  void Disabled() override;

 private:
  engine::WiredList<engine::Object> eventPanels{this, "EventPanels"};
  engine::Wired<engine::Object> tutorialHelperPanel{this, "MaskTutorial"};
  engine::Setting<engine::Color> glowStartColor{this, "glowStartColor"},
      glowFinalColor{this, "glowFinalColor"};
  float glowPower = 0;
  bool glowUp = false;
  float difPotentialTime = 0;  // Seconds by which the player's car is slower.
  int remapDifficulty = 0;
  int zoneToMakeEffect = 0;  // The tier that opens once the camera has arrived.
  bool isIntroduced = false, hasStartedEffects = false;
  bool hasLentCar = false;  // The car of the daily or the week-end event stands there.
  RequestedPopups requestedPopups;

  void Glow();
  void ReturnLentCar();
  static int RateRecord(const SoloChallenge& challenge);
  int RateCars();
  void Difficulty(int rating);
  void OpenZones();
  engine::Sequence ShowEffects(int tier);
  // These run on arrival and while the map is quiet. They are in main_menu_arrivals.cpp.
  static void ShowInterstitial();
  static void DrawNewChallenger();
  bool Introduce();
  void ShowPopups();
  void ShowOwnPopup();
};

}  // namespace game
