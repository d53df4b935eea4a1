#include "game/hub/shared/requested_popups.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/save/mv2_saved_game.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"

namespace game {
using Panels = InstantiatePanel;

bool RequestedPopups::Once(const bool& flag) {
  if (!flag || std::ranges::find(shown, &flag) != shown.end()) return false;
  shown.push_back(&flag);
  return true;
}

// Nothing comes up below a thumb.
static bool IsTouched() { return !engine::Input::Touches().empty(); }

// The panel's end answers the question, or has a save answer it. If it comes up again, it is asked again.
bool RequestedPopups::AsksForGame() {
  if (GMS::openSavedGamesConflict && !GMS::openInformation && !MV2SavedGame::isSaving &&
      !Panels::savedGamesPanel.IsActive() && !IsTouched())
    Panels::InstantiateSavedGamesPanel();
  return GMS::openSavedGamesConflict || Panels::savedGamesPanel.IsActive();
}

bool RequestedPopups::ShowNext(bool isBusy) {
  constexpr float kMoment = 2;
  isBusy |= GMS::aTutorialIsOn || GMS::loading || Popup::Frontmost(Popup::kCovers) || IsTouched();
  if (waitTime < kMoment) {
    waitTime = isBusy ? 0 : waitTime + engine::Clock::deltaTime;
    return false;
  }
  return !isBusy && !Show();
}

bool RequestedPopups::Show() {
  constexpr float kWorthIt = 60;  // Seconds that an offer must have left.
  if (GMS::openNotifications && Panels::notificationPanel.Show()) return true;  // After each long absence.
  if (!GMS::alreadyAskedForUpdate && Once(GMS::openUpdate) && Panels::updatePanel.Show()) return true;

  bool hasLimitedOffer = MyTimeManager::limitedOffer.timeRemaining > kWorthIt;
  const struct {
    const bool& flag;
    bool isOn;
    Popup& popup;
  } offers[] = {
      {GMS::openMegaSaleOffer, true, Panels::megaSaleOfferPanel},
      {GMS::openLimitedOffer, hasLimitedOffer, Panels::limitedOfferPanel},
      {GMS::openLimitedOfferAgain, hasLimitedOffer, Panels::limitedOfferPanel},
      {GMS::openWeekEndOffer, true, Panels::weekEndOfferPanel},
      {GMS::openStarterPack, MyTimeManager::starterPack.timeRemaining > kWorthIt, Panels::starterPackPanel}};
  for (auto& offer : offers)
    if (!hasShownOffer && offer.isOn && Once(offer.flag)) {
      hasShownOffer = true;
      if (offer.popup.Show()) return true;
    }

  static const bool kAlways = true;  // One error is reported per visit, whatever failed.
  bool hasFailed =
      MV2SavedGame::thereIsAnErrorSavingTheSavedGame || MV2SavedGame::thereIsAnErrorFetchingTheSavedGame;
  if (hasFailed && !GMS::errorLoginIn && !MV2SavedGame::dontAskAgainForErrors && Once(kAlways)) {
    Panels::InstantiateInformationPanel(MV2SavedGame::ErrorString(), Tr("DontShowAgainText"), 1);
    return true;
  }
  if (GMS::errorLoginIn && !GMS::playerLoginFailedAlreadyShowed && Once(kAlways)) {
    GMS::playerLoginFailedAlreadyShowed = true;
    Panels::InstantiateInformationPanel(Tr("UserLoginFailedText"), 1);
    return true;
  }
  return false;
}

}  // namespace game
