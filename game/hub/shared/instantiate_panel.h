#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "game/hub/shared/popup.h"

namespace game {
// clang-format off
// Every popup: its name in the operations, the reference to it, its template, its traits, the view or the
// request that goes with it, and where it stands.
#define MV_POPUPS(POPUP) \
  POPUP(NoMultiplayerAvailablePanel, noMultiplayerAvailablePanel, "UI/NoMultiplayerAvailablePanel", kInfo | kPopup, &Popups::openNoMultiplayerAvailable) \
  POPUP(ResetTutorialConfirmationPanel, resetTutorialConfirmationPanel, "UI/ResetTutorialConfirmationPanel", kInfo | kPopup, &Popups::openResetTutorial) \
  POPUP(UpdatePanel, updatePanel, "UI/UpdatePanel", kInfo | kPopup, &Popups::openUpdate) \
  POPUP(QuitGamePanel, quitGamePanel, "UI/QuitGamePanel", kInfo | kPopup) \
  POPUP(ConnectionPanel, connectionPanel, "UI/ConnectionPanel", kInfo | kPopup, &Popups::openConnection) \
  POPUP(TipsAndHintsPanel, tipsAndHintsPanel, "UI/TipsAndHintsPanel", kInfo | kPopup) \
  POPUP(ShareScreenshotPanel, shareScreenshotPanel, "UI/ShareScreenshotPanel", kInfo | kPopup | kOverPause, &Popups::openShare) \
  POPUP(UserReportPanel, userReportPanel, "UI/UserReportPanel", kInfo | kPopup, &Popups::openUserReport) \
  POPUP(DontHaveEnoughPanel, dontHaveEnoughPanel, "UI/DontHaveEnoughPanel", kInfo | kDimmed | kCounts, &Popups::openDontHaveEnough) \
  POPUP(QuitRacePanel, quitRacePanel, "UI/QuitRacePanel", kInfo | kDimmed, &Popups::openQuitRace, "CanvasPause") \
  POPUP(PausePanel, pausePanel, "UI/PauseMainPanel", kCovers | kStopsTime, "CanvasPause") \
  \
  POPUP(LevelUpPanel, levelUpPanel, "UI/LevelUpPanel", kPopup) \
  POPUP(EventCompletedPanel, eventCompletedPanel, "UI/EventCompletedPanel", kPopup, &Popups::openEventCompleted) \
  POPUP(MVResultsPanel, mvResultsPanel, "UI/MainMenu/MVResultsPanel", kPopup, &Popups::openMVResults) \
  POPUP(TournamentResultsPanel, tournamentResultsPanel, "UI/MainMenu/TournamentResultsPanel", kPopup, &Popups::openTournamentResults) \
  POPUP(PurchaseTierPanel, purchaseTierPanel, "UI/MainMenu/PurchaseTierPanel", kPopup, &Popups::openTierPurchase) \
  POPUP(NotificationPanel, notificationPanel, "UI/NotificationPanel", kPopup, &Popups::openNotifications) \
  POPUP(SavedGamesPanel, savedGamesPanel, "UI/SavedGamesPanel", kPopup, &Popups::openSavedGames) \
  POPUP(LegendPanel, legendPanel, "UI/LegendPanel", kPopup, &Popups::openLegend) \
  POPUP(SpecsNotesPanel, specsNotesPanel, "UI/SpecsNotesPanel", kPopup) \
  POPUP(CreateCarNotesPanel, createCarNotesPanel, "UI/CreateCarNotesPanel", kPopup) \
  POPUP(TestDriveNotesPanel, testDriveNotesPanel, "UI/TestDriveNotesPanel", kPopup) \
  POPUP(TestRunPanel, testRunPanel, "UI/TestRunPanel", (kPopup & ~kCounts) | kFresh, &Popups::openTestRun) \
  POPUP(DisclaimerPanel, disclaimerPanel, "UI/DisclaimerPanel", kDimmed | kCounts) \
  POPUP(StandingsPanel, standingsPanel, "UI/StandingsPanel", kDimmed | kCounts, &Popups::openStandings) \
  POPUP(ResultsDetailPanel, resultsDetailPanel, "UI/ResultsDetailPanel", kCovers | kShows | kCounts) \
  \
  POPUP(InAppPanel, inAppPanel, "UI/InAppPanel", kPopup, &Popups::openInApp) \
  POPUP(RefillPanel, refillPanel, "UI/RefillPanel", kDimmed | kCounts, &Popups::openRefill) \
  POPUP(RewardPanel, rewardPanel, "UI/RewardPanel", kPopup, &Popups::openRedeemMedal) \
  POPUP(RedeemMedalPanel, redeemMedalPanel, "UI/RedeemedMedalPanel", kDimmed | kCounts, &Popups::openRedeemMedal) \
  POPUP(LimitedOfferPanel, limitedOfferPanel, "UI/LimitedOfferPanel", kPopup) \
  POPUP(StarterPackPanel, starterPackPanel, "UI/StarterPackPanel", kPopup) \
  POPUP(WeekEndOfferPanel, weekEndOfferPanel, "UI/WeekEndSaleOfferPanel", kPopup) \
  POPUP(MegaSaleOfferPanel, megaSaleOfferPanel, "UI/MegaSaleOfferPanel", kPopup) \
  POPUP(WatchAdForRacesPanel, watchAdForRacesPanel, "UI/WatchAdForRacesPanel", kPopup, &Popups::openWatchAdForRaces) \
  POPUP(MVWatchAdPanel, mvWatchAdPanel, "UI/MVWatchAdPanel", kPopup, &Popups::openMVWatchAd) \
  \
  POPUP(ScenarioHelperPanel, scenarioHelperPanel, "UI/ScenarioHelperPanel", kPopup, &Popups::openHelperScenario) \
  POPUP(ScenarioMecanoPanel, scenarioMecanoPanel, "UI/ScenarioMecanoPanel", kPopup, &Popups::openMecanoScenario) \
  POPUP(ScenarioVersusPanel, scenarioVersusPanel, "UI/ScenarioVersusPanel", kPopup, &Popups::openVersusScenario) \
  POPUP(RaceTutorialPanel, raceTutorialPanel, "UI/TutorialRacePanel", kNone) \
  POPUP(TuneTutorialPanel, tuneTutorialPanel, "UI/TutorialTunePanel", kNone, "MaskTutorial") \
  POPUP(GarageTutorialPanel, garageTutorialPanel, "UI/TutorialGaragePanel", kNone, "MaskTutorial") \
  POPUP(BodyshopTutorialPanel, bodyshopTutorialPanel, "UI/TutorialBodyShopPanel", kNone, "MaskTutorial") \
  POPUP(MainMenuTutorialPanel, mainMenuTutorialPanel, "UI/TutorialMainMenuPanel", kNone, "MaskTutorial") \
  POPUP(PlayerHomeTutorialPanel, playerHomeTutorialPanel, "UI/TutorialHomePanel", kNone, "MaskTutorial") \
  \
  POPUP(TestDriveTimePanel, testDriveTimePanel, "UI/TestDriveTimePanel", kOnce, "TimingBoard") \
  POPUP(ChristmasTreePanel, christmasTreePanel, "UI/ChristmasTreePanel", kOnce) \
  POPUP(GMSPanel, gmsPanel, "UI/GMSMainPanel", kOnce) \
  POPUP(ResultsPanel, resultsPanel, "UI/ResultsPanel", kOnce) \
  POPUP(ResultsSoloPanel, resultsSoloPanel, "UI/ResultsSoloPanel", kOnce) \
  POPUP(ResultsMultiplayerPanel, resultsMultiplayerPanel, "UI/ResultsMultiplayerPanel", kOnce) \
  POPUP(LobbyManager, lobbyManager, "UI/CanvasLobbyManager", kOnce | kAlone) \
  POPUP(MultiplayerInfoPanel, multiplayerInfoPanel, "UI/MultiplayerInfo", kOnce | kAlone) \
  POPUP(Cluster, clusterPanel, "UI/ClusterMainPanel", kFresh, "RacePanel") \
  POPUP(MultiplayerCluster, clusterMultiplayerPanel, "UI/ClusterMultiplayerMainPanel", kFresh, "RacePanel") \
  POPUP(MultiplayerWaitPanel, multiplayerWaitPanel, "UI/MultiplayerWaitPanel", kFresh, "CanvasComment")

#define MV_MAP_POPUPS(POPUP) \
  POPUP(TournamentForfeitPanel, tournamentForfeitPanel, "UI/MainMenu/ForfeitTournamentPanel", kPopup & ~kCounts, &Popups::openForfeitTournament) \
  POPUP(NewChallengerPanel, newChallengerPanel, "UI/MainMenu/NewChallengerPanel", kPopup & ~kCounts, &Popups::openNewChallenger) \
  POPUP(HpPanel, hpPanel, "UI/MainMenu/HpPanel", kPopup & ~kCounts, &Popups::openHp)

#define MV_POPUP(Name, popup, ...)                                                                     \
  inline static Popup popup{__VA_ARGS__};                                                              \
  static void Instantiate##Name(engine::Ref<engine::Object> below = {}) { popup.Show(std::move(below)); } \
  static void Disable##Name() { popup.Hide(); }
// clang-format on

// Shows and hides the popups: InstantiatePanel::InstantiateLevelUpPanel(), DisableLevelUpPanel(),
// levelUpPanel. Every scene with popups has one.
class InstantiatePanel : public engine::Behaviour {
 public:
  using enum Popup::Traits;
  MV_POPUPS(MV_POPUP)
  static void InstantiateVersusPanel() { scenarioVersusPanel.Show(); }

  // The message box, with a text in the player's language and a button, or none.
  inline static Popup informationPanel{"UI/InformationPanel", kCovers | kInfo, &Popups::openInformation};
  static void InstantiateInformationPanel(const std::string& message, int numberOfButtons);
  // The same with a second button; its action 1 stops the reports of saved-game errors.
  static void InstantiateInformationPanel(const std::string& message, const std::string& secondButtonText,
                                          int cancelButtonActionNumber);

  // Panels that are part of a scene, the consent dialog, and what the phone's services show.
  inline static Popup tuneWarningPanel{"UI/TuneWarningPanel", kJoins | kDimmed, &Popups::openTuneWarning};
  inline static Popup saveTunePanel{"UI/CreateCar/SaveTunePanel", kJoins | kDimmed, &Popups::openSaveTune};
  inline static Popup saveTuneRegularCarsPanel{"UI/Garage/CheckOutPanel", kJoins | kDimmed,
                                               &Popups::openSaveTuneRegularCars};
  inline static Popup saveCustomPanel{"UI/BodyShop/CheckOutPanel", kJoins | kDimmed, &Popups::openSaveCustom};
  inline static Popup transmissionNotePanel{"TransmissionNotePanel", kJoins | kCovers,
                                            &Popups::openTransmission};
  inline static Popup mechanicTunePanel{"UI/MechanicTunePanel", kJoins | kCovers, &Popups::openMechanicTune};
  inline static Popup watchAdPanel{"UI/WatchAdPanel", kJoins | kCovers, &Popups::openWatchAd};
  inline static Popup privacyPolicyPanel{"UI/PrivacyPolicyPanel", kJoins | kCovers,
                                         &Popups::openPrivacyPolicy};
  inline static Popup consentDialog{"UI/ConsentDialog", kJoins | kCovers, &Popups::openPrivacyPolicy};
  inline static Popup servicePanel{"UI/Desktop", kJoins | kCovers | kCounts};

  static bool IsAPanelActive() { return Popup::Frontmost(kCounts); }
  static bool IsActive(const Popup& panel) { return panel.IsActive(); }

  static const std::vector<Popup*>& All();  // Includes those of the world map.

  void Started() override;
  void LateFrame() override { Popup::Arrange(); }
};

// The popups of the world map.
class InstantiateMainMenuPanel {
 public:
  using enum Popup::Traits;
  MV_MAP_POPUPS(MV_POPUP)
  static bool IsAPanelActive();
  static bool IsActive(const Popup& panel) { return panel.IsActive(); }
};
}  // namespace game
