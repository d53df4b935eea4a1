#include "game/hub/shared/notices.h"

#include "engine/core/clock.h"
#include "engine/core/world.h"
#include "engine/storage/preferences.h"
#include "game/career/main_menu.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/browser.h"
#include "platform/relay.h"

namespace game {
BEHAVIOUR(InformationPanel, AcceptButton, CancelButton)
BEHAVIOUR(ConnectionPanel, Accept)
BEHAVIOUR(NoMultiplayerAvailablePanel, Accept)
BEHAVIOUR(UpdatePanel, Accept, CloseUpdate)
BEHAVIOUR(ResetTutorialConfirmationPanel, ResetTutorials, CancelResetTutorials)
BEHAVIOUR(QuitGamePanel, QuitGame, CancelQuitGame)
BEHAVIOUR(DisclaimerPanel, CloseDisclaimer)
BEHAVIOUR(SaveIconPanel)

namespace {
void Accepted() { GameSounds::AcceptSound(); }
void Canceled() { GameSounds::CancelSound(); }
// The lobby is of no use without a network.
void LeaveLobby() {
  if (!GMS::lobby) return;
  if (auto lobby = MyLobbyManager::inst) lobby->GoBackButton();
  MainMenu::menuMultiPlayer = false;
}
}  // namespace

// ---------------------------------------------------------------- message box

void InformationPanel::ShowInformation(const std::string& message, int numberOfButtons,
                                       const std::string& secondButtonString, int cancelButtonActionNumber) {
  object().SetActive(true);
  bckgImage->enabled = !GMS::openShare;
  mainText->text = message;
  acceptButton->SetActive(numberOfButtons > 0);
  cancelButton->object().SetActive(numberOfButtons > 1);
  cancelButton->text = secondButtonString;
  cancelAction = cancelButtonActionNumber;
}

void InformationPanel::CancelButtonAction(int actionNumber) {
  if (actionNumber == 1) MV2SavedGame::dontAskAgainForErrors = true;
}

void InformationPanel::Close() { InstantiatePanel::informationPanel.Hide(); }

void InformationPanel::AcceptButton() {
  if (!HasAnAcceptButtonActif()) return;
  Accepted();
  Close();
}

void InformationPanel::CancelButton() {
  Canceled();
  CancelButtonAction(cancelAction);
  Close();
}

// ---------------------------------------------------------------- the others

void ConnectionPanel::Accept() {
  Accepted();
  InstantiatePanel::DisableConnectionPanel();
  LeaveLobby();
  // It asked the player to see to his connection and try again.
  if (auto checker = CheckForInternetScript::inst) checker->CheckForInternetAndWeekEndOnly();
}

void NoMultiplayerAvailablePanel::Enabled() {
  mainText->SetKey(platform::Relay::Get().IsAvailable() ? "NoMultiplayerAvailableMainText" : "NoRelayText");
}

void NoMultiplayerAvailablePanel::Accept() {
  Accepted();
  InstantiatePanel::DisableNoMultiplayerAvailablePanel();
  LeaveLobby();
}

void UpdatePanel::Created() {
  inst = this;
  GMS::alreadyAskedForUpdate = true;
  if (auto bar = GMSPanel::inst) bar->RefreshUpdateNotification();
}

void UpdatePanel::Refreshed() {
  bool hasLink = !GMS::updateURLAndroid.empty();
  offer->SetActive(hasLink);
  closeButton->SetActive(!hasLink);
  mainText->text = Tr(showObligatedText ? "NewUpdateMainText2" : "NewUpdateMainText");
  if (hasLink) mainText->text += " " + Tr("GetUpdateText");
}

void UpdatePanel::Accept() {
  Accepted();
  if (!GMS::internetConnection) {
    InstantiatePanel::InstantiateConnectionPanel();
    return;
  }
  InstantiatePanel::DisableUpdatePanel();
  platform::Browser::Get().Open(GMS::updateURLAndroid);
  engine::World::RequestQuit();
}

void UpdatePanel::CloseUpdate() {
  Canceled();
  InstantiatePanel::DisableUpdatePanel();
}

void ResetTutorialConfirmationPanel::ResetTutorials() {
  InstantiatePanel::DisableResetTutorialConfirmationPanel();
  if (auto settings = SettingsPanel::inst) settings->ResetTutorials();
}

void ResetTutorialConfirmationPanel::CancelResetTutorials() {
  Canceled();
  InstantiatePanel::DisableResetTutorialConfirmationPanel();
}

void QuitGamePanel::Enabled() {
  mainText->SetKey(engine::Preferences::CannotWrite() ? "QuitGameUnsavedText" : "QuitGameMainText");
}

void QuitGamePanel::QuitGame() {
  Accepted();
  engine::World::RequestQuit();
}

void QuitGamePanel::CancelQuitGame() {
  Canceled();
  GMS::quitGame = false;
  InstantiatePanel::DisableQuitGamePanel();
}

void DisclaimerPanel::CloseDisclaimer() {
  if (auto settings = SettingsPanel::inst) return settings->CloseDisclaimer();
  SettingsPanel::disclaimer = false;
  InstantiatePanel::DisableDisclaimerPanel();
}

void DisclaimerPanel::Enabled() {
  if (GMS::playerHome) object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
}

void DisclaimerPanel::Frame() {
  if (GMS::playerHome)
    GMS::TranslatePanel(object().rectangle, GMS::rightPanelPosition, GMS::zeroPosition,
                        SettingsPanel::disclaimer, false, GMS::normalPanelSpeed);
}

// ---------------------------------------------------------------- saved games

void SaveIconPanel::Enabled() {
  if (GMS::hasQuitRace || GMS::mainMenu) object().SetActive(false);
  MV2SavedGame::saveGameDone = false;  // It tells only of what is saved while it is there.
}

void SaveIconPanel::Frame() {
  using Save = MV2SavedGame;
  enum { kOffline, kNotLoggedIn, kConflict, kError, kSaving, kSaved, kNothing };
  int state = !GMS::internetConnection                   ? kOffline
              : !GMS::playerLoginSucceeded               ? kNotLoggedIn
              : Save::thereIsAnErrorFetchingTheSavedGame ? kError
              : Save::isThereAConflictSavedGame          ? kConflict
              : Save::isSaving                           ? kSaving
              : Save::thereIsAnErrorSavingTheSavedGame   ? kError
              : Save::saveGameDone                       ? kSaved
                                                         : kNothing;
  constexpr float kSavedShows = 1;  // Seconds until it fades.
  waitTime = state == kSaved ? waitTime + engine::Clock::deltaTime : 0;
  object().Get<engine::CanvasGroup>()->alpha = engine::Clamp01(1 + kSavedShows - waitTime);
  if (state == lastState) return;
  lastState = state;
  saveImage->enabled = saveText->enabled = state != kNothing;
  if (state == kNothing) return;
  static constexpr const char* kTexts[] = {"Offline",   "NotLoggedInText", "ConflictText",
                                           "ErrorText", "SavingText",      "SavedText"};
  saveImage->sprite = ColorsAndSprites::saveSprites[state];
  saveText->SetKey(kTexts[state]);
}
}  // namespace game
