#pragma once

namespace game {
// Whoever wants a popup sets its flag; the popup shows while the flag is set and clears it when it closes.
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
