#include "game/store/mv_watch_ad_panel.h"

#include "engine/core/log.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/multiplayer_panel.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "game/store/mv2_ads.h"

namespace game {
BEHAVIOUR(MVWatchAdPanel, AcceptWatchAd, CloseMVWatchAd)

std::string MVWatchAdPanel::Words() { return Tr("MVWatchAdMainText"); }

void MVWatchAdPanel::AcceptWatchAd() {
  if (adInUse) return;
  GameSounds::EntrySound();
  adInUse = MV2Ads::ShowRewardedAds(MV2Ads::kRankedPoints);
  if (!adInUse) Answer(false);
}

void MVWatchAdPanel::Decline() {
  GameSounds::CancelSound();
  Answer(false);
}

void MVWatchAdPanel::CollectReward() {
  engine::Log::Info("Nothing to collect cause we already give it in the rewardAdCompleted event");
}

void MVWatchAdPanel::Answer(bool seenToTheEnd) {
  adInUse = false;
  InstantiatePanel::DisableMVWatchAdPanel();
  MyTimeManager::MVWatchAdUsed();
  GMS::mvPointsBonusActivated = seenToTheEnd;
  GMS::mvPointsGainBonus = seenToTheEnd ? GMS::mvPointsGainMaxBonus : 1;
  GMS::SaveMVPointBonusActivation();
  if (auto bar = GMSPanel::inst) bar->RefreshGlobalRanking();
  if (auto panel = MultiplayerPanel::inst) panel->RefreshBonusText();
  MyLobbyManager::ResumeAutoConnect();
}
}  // namespace game
