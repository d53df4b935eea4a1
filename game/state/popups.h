#pragma once

namespace game {
// Which popups are open. Setting a flag shows nothing by itself: Popup::Show and Popup::Hide keep the flags
// that the table in hub/shared/instantiate_panel.h names, and panels that are part of a scene keep their own.
// Some are also requests, set ahead of time for a screen that shows the popup when it has room (see
// RequestedPopups). The flags of the offers and openLevelUp outlast their popups and are cleared by hand.
struct Popups {
  inline static bool openInApp = false, openRefill = false, openDontHaveEnough = false,
                     openOutOfStock = false;
  inline static bool openRedeemMedal = false, openWatchAd = false, openWatchAdForRaces = false;
  inline static bool openMVWatchAd = false, openMechanicTune = false;
  inline static bool openLimitedOffer = false, openLimitedOfferAgain = false, openWeekEndOffer = false;
  inline static bool openMegaSaleOffer = false, openStarterPack = false, openTierPurchase = false;
  inline static bool openLevelUp = false, openEventCompleted = false;
  inline static bool openTournamentResults = false, openMVResults = false, openForfeitTournament = false;
  inline static bool openNewChallenger = false, openHp = false, openManualRequirement = false;
  inline static bool openVersusScenario = false, openHelperScenario = false, openMecanoScenario = false;
  inline static bool openTuneWarning = false, openSaveTune = false, openSaveTuneRegularCars = false;
  inline static bool openSaveCustom = false, openGarageLock = false, openTestRun = false,
                     openTransmission = false;
  inline static bool openQuitRace = false, openStandings = false, openNoMultiplayerAvailable = false;
  inline static bool openConnection = false, openNotifications = false, openUpdate = false, openRate = false;
  inline static bool openPrivacyPolicy = false, openResetTutorial = false, openLegend = false;
  inline static bool openUserReport = false, openShare = false, openShareVideo = false;
  inline static bool openSavedGames = false, openSavedGamesConflict = false, openInformation = false;
  inline static bool alreadyAskedForUpdate = false;
};
}  // namespace game
