#pragma once

namespace game {
// Which popups are open. Setting a flag shows nothing by itself: Popup::Show and Popup::Hide keep the flags
// that the table in hub/shared/instantiate_panel.h names, and panels that are part of a scene keep their own.
// Some are also requests, set ahead of time for a screen that shows the popup when it has room (see
// RequestedPopups). The flags of the offers and openLevelUp outlast their popups and are cleared by hand.
struct Popups {
  inline static bool openInApp = false, openRefill = false, openDontHaveEnough = false;
  inline static bool openRedeemMedal = false, openWatchAd = false, openWatchAdForRaces = false;
  inline static bool openMVWatchAd = false, openMechanicTune = false;
  inline static bool openLimitedOffer = false, openLimitedOfferAgain = false, openWeekEndOffer = false;
  inline static bool openMegaSaleOffer = false, openStarterPack = false;
  inline static bool openLevelUp = false, openEventCompleted = false;
  inline static bool openTournamentResults = false, openMVResults = false;
  inline static bool openNewChallenger = false;
  inline static bool openHelperScenario = false, openMecanoScenario = false;
  inline static bool openTuneWarning = false, openSaveTune = false, openSaveTuneRegularCars = false;
  inline static bool openSaveCustom = false, openGarageLock = false, openTransmission = false;
  inline static bool openQuitRace = false, openStandings = false;
  inline static bool openConnection = false, openNotifications = false, openUpdate = false;
  inline static bool openPrivacyPolicy = false, openLegend = false;
  inline static bool openUserReport = false, openShare = false;
  inline static bool openSavedGames = false, openSavedGamesConflict = false, openInformation = false;
  inline static bool alreadyAskedForUpdate = false;

  // Kept by Popup::Show and Popup::Hide, but not read by anything else.
  inline static bool openTierPurchase = false, openForfeitTournament = false, openHp = false;
  inline static bool openVersusScenario = false, openTestRun = false, openResetTutorial = false;
  inline static bool openNoMultiplayerAvailable = false;

  // Never set, and not read by anything.
  inline static bool openOutOfStock = false, openManualRequirement = false;
  inline static bool openShareVideo = false, openRate = false;

  // A scene can end under an open popup, as when the player quits from the pause menu over the store. A flag
  // left set would hide panels that wait for that popup to close. Requests stay for the next screen.
  static void ForgetClosedPopups() {
    openInApp = openRefill = openDontHaveEnough = openRedeemMedal = openWatchAdForRaces = false;
    openQuitRace = openStandings = openConnection = openLegend = false;
    openUserReport = openShare = openSavedGames = openInformation = false;
  }
};
}  // namespace game
