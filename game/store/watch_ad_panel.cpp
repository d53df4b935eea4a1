/*
 * Slides in an offer in two halves, the main part from the left and the prize from the right, and
 * starts a rewarded ad. ShowAds switches the button off, and Enabled switches it on again at the
 * next opening. CollectReward leaves the choice of the prize to Loot.
 */
#include "game/store/watch_ad_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/my_time_manager.h"
#include "game/store/loot.h"
#include "game/store/mv2_ads.h"

namespace game {
BEHAVIOUR(WatchAdPanel, ShowAds, CloseWatchAdButton, CollectReward)

void WatchAdPanel::Enabled() {
  watchAdButton->interactable = true;
  mainPanelRectTransform->anchoredPosition = engine::Vec2(GMS::leftPanelPosition);
  subPanelRectTransform->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
  prizeText->PlayAnimation(0.2f);
}

void WatchAdPanel::Frame() {
  // The panel makes way while GMS::openRedeemMedal is set and returns afterwards if openWatchAd
  // still holds.
  bool isInFront = GMS::openWatchAd && !GMS::openRedeemMedal;
  GMS::TranslatePanel(mainPanelRectTransform.Get(), GMS::leftPanelPosition, GMS::zeroPosition, isInFront,
                      false, GMS::normalPanelSpeed);
  GMS::TranslatePanel(subPanelRectTransform.Get(), GMS::rightPanelPosition, GMS::zeroPosition, isInFront,
                      false, GMS::normalPanelSpeed);
}

void WatchAdPanel::ShowAds() {
  watchAdButton->interactable = false;
  GameSounds::AcceptSound();
  MV2Ads::ShowRewardedAds(MV2Ads::kSafeBox);
}

void WatchAdPanel::CloseWatchAdButton() {
  GameSounds::AcceptSound();
  InstantiatePanel::watchAdPanel.Hide();
  prizeText->ShowAll();
  // This runs on closing whether or not an ad was watched.
  MyTimeManager::WatchAdUsed();
}

void WatchAdPanel::CollectReward() { Loot::GiveRandomReward(); }
}  // namespace game
