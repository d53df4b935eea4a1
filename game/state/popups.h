#pragma once

namespace game {
// Reads as true while a popup is open whose row in hub/shared/instantiate_panel.h names it.
class PopupIsOpen {
 public:
  PopupIsOpen() = default;
  PopupIsOpen(const PopupIsOpen&) = delete;
  operator bool() const;
};

struct Popups {
  inline static const PopupIsOpen openInApp, openRefill, openDontHaveEnough, openRedeemMedal, openWatchAd,
      openWatchAdForRaces, openMechanicTune, openHelperScenario, openMecanoScenario, openVersusScenario,
      openTuneWarning, openSaveTune, openSaveTuneRegularCars, openSaveCustom, openGarageLock,
      openTransmission, openQuitRace, openTestRun, openStandings, openTierPurchase, openForfeitTournament,
      openHp, openConnection, openNoMultiplayerAvailable, openInformation, openPrivacyPolicy, openLegend,
      openResetTutorial, openUserReport, openShare, openSavedGames;

  // Requests, set ahead of time for a screen that shows the popup when it has room (see RequestedPopups).
  // Hiding the popup whose row names one answers it; those of the offers are cleared by hand.
  inline static bool openLimitedOffer = false, openLimitedOfferAgain = false, openWeekEndOffer = false;
  inline static bool openMegaSaleOffer = false, openStarterPack = false, openMVWatchAd = false;
  inline static bool openLevelUp = false, openEventCompleted = false;
  inline static bool openTournamentResults = false, openMVResults = false, openNewChallenger = false;
  inline static bool openNotifications = false, openUpdate = false, openSavedGamesConflict = false;
  inline static bool alreadyAskedForUpdate = false;

  // This version has no such popups.
  inline static bool openOutOfStock = false, openManualRequirement = false;
  inline static bool openShareVideo = false, openRate = false;
};
}  // namespace game
