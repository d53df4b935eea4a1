/*
 * Keeps interstitial and rewarded ads loaded and pays out for the rewarded ones. Frame polls every
 * five seconds and, through LoadMissingAds, asks one network at a time for a kind that is missing.
 * To show an ad, ShowRewardedAds stores the item to be paid in pending; when the ad service calls
 * Ended, that item goes to RewardPlayer or SkippedAd, which pass the outcome to the panel
 * concerned. The waterfall table holds the retry time and request counts for both kinds.
 */
#include "game/store/mv2_ads.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/career/lost_event_panel.h"
#include "game/career/objectif_panel.h"
#include "game/hub/shared/gms_panel.h"
#include "game/state/gms.h"
#include "game/store/loot.h"
#include "game/store/mv_watch_ad_panel.h"
#include "game/store/refill_panel.h"
#include "game/store/watch_ad_for_races_panel.h"
#include "platform/game_services.h"
#include "platform/mobile_services.h"
#include "platform/notifications.h"
#include "platform/payments.h"

namespace game {
using engine::Log, platform::Ads;
BEHAVIOUR(MV2Ads)

namespace {
constexpr float kRefreshTime = 5, kPatience = 60;  // Seconds between polls, and until a load is retried.
constexpr int kTries = 5;                          // Polls to wait for the first network to start.
constexpr int kMaxRequests = 5;                    // Loads asked of a network that shows nothing.
constexpr const char* kNames[] = {"Interstitial", "Rewarded"};

std::string NetworkName(int network) { return "Network " + std::to_string(network + 1); }

struct {
  // Zero lets the next poll load at once.
  double askAgain = 0;                         // The time at which the pending load is given up.
  std::array<int, Ads::kNetworks> requests{};  // Counted since the network last showed an ad.
} waterfall[Ads::kKinds];
int showingNetwork = 0;

Ads::Slot SlotOf(int network, Ads::Kind kind) {
  constexpr const char* kPlacements[] = {"myVideo", "myRewardedVideo"};
  return {network, kind, network == 0 ? "" : kPlacements[kind]};
}

using NetworkFlags = std::array<bool, Ads::kNetworks>;

NetworkFlags LoadedAds(Ads::Kind kind) {
  // Before the ad service is ready, each network counts as empty.
  NetworkFlags hasAd{};
  for (int i = 0; i < Ads::kNetworks; ++i)
    hasAd[size_t(i)] = Ads::Get().IsReady() && Ads::Get().HasLoaded(SlotOf(i, kind));
  return hasAd;
}

std::string YesOrNo(bool flag) { return flag ? "yes" : "no"; }

std::string ForEachNetwork(const NetworkFlags& flags) {
  std::string line;
  for (int i = 0; i < Ads::kNetworks; ++i)
    line += (i ? ", " : "") + NetworkName(i) + " " + YesOrNo(flags[size_t(i)]);
  return line;
}

void RewardedAdLoaded(const Ads::Slot& slot) {
  if (slot.kind == Ads::kRewarded) Log::Info("Rewarded ad loaded. Network = " + NetworkName(slot.network));
}
}  // namespace

// ---------------------------------------------------------------- readiness

int MV2Ads::NetworkWith(Kind kind) {
  auto hasAd = LoadedAds(kind);
  // The lowest index wins, so the order of the networks is also their priority for showing. If
  // networks 1 and 2 both have an ad, 1 is returned; with none, -1.
  auto first = std::ranges::find(hasAd, true);
  return first == hasAd.end() ? -1 : int(first - hasAd.begin());
}

int MV2Ads::CountNumberOfInterstitialAdsReady() {
  return int(std::ranges::count(LoadedAds(Ads::kInterstitial), true));
}
int MV2Ads::CountNumberOfRewardedAdsReady() {
  return int(std::ranges::count(LoadedAds(Ads::kRewarded), true));
}

void MV2Ads::LogReadiness() {
  NetworkFlags isUp{};
  for (int i = 0; i < Ads::kNetworks; ++i) isUp[size_t(i)] = Ads::Get().IsUp(i);
  Log::Info("Ads ready: " + std::to_string(CountNumberOfInterstitialAdsReady()) + " interstitial, " +
            std::to_string(CountNumberOfRewardedAdsReady()) + " rewarded. Initialised: " +
            ForEachNetwork(isUp) + ", game services " + YesOrNo(platform::GameServices::Get().IsReady()) +
            ", notifications " + YesOrNo(platform::Notifications::Get().IsReady()) + ", purchasing " +
            YesOrNo(platform::Payments::Get().IsReady()));
}

void MV2Ads::RestartAllAdsAndInterstitialRequestCounts() {
  // Gives each network its five requests back. A pending load's retry time stays.
  for (auto& kind : waterfall) kind.requests = {};
}

bool MV2Ads::IsAnInterstitialAdReady() { return NetworkWith(Ads::kInterstitial) >= 0; }
bool MV2Ads::IsAnInterstitialAdAwaited() {
  return Ads::Get().Serves(Ads::kInterstitial) && !IsAnInterstitialAdReady();
}
bool MV2Ads::IsARewardedVideoAdReady() { return NetworkWith(Ads::kRewarded) >= 0; }

// ---------------------------------------------------------------- loading

void MV2Ads::Enabled() {
  // Ended and RewardedAdLoaded are called only between Enabled and Disabled, which takes them out
  // again.
  Ads::Get().ended = Ended;
  Ads::Get().loaded = RewardedAdLoaded;
}

void MV2Ads::Disabled() {
  Ads::Get().ended = nullptr;
  Ads::Get().loaded = nullptr;
}

void MV2Ads::InitalizeAdNetwork(int network) {
  if (auto& ads = Ads::Get(); ads.IsReady() && !ads.IsUp(network)) ads.StartNetwork(network);
}

void MV2Ads::Frame() {
  auto& ads = Ads::Get();
  if (!ads.IsReady()) return;
  // exchange stores the new state while comparing, so each change refreshes the panels once and
  // not on every frame.
  if (bool isReady = IsARewardedVideoAdReady(); isReady != std::exchange(lastRewardedAdState, isReady))
    RefreshPanels();

  // Unscaled time keeps the polls going while the game's time is slowed or paused.
  updateTimer -= engine::Clock::unscaledDeltaTime;
  if (updateTimer > 0) return;
  updateTimer = kRefreshTime;
  if (platform::MobileServices::Get().IsReady() && GMS::internetConnection) {
    // Five polls, five seconds apart, are left to the first network, so that it gets the first
    // request. After that the others are asked even if it never came up.
    if (!ads.IsUp(0) && initializationTries < kTries)
      return Log::Info("Waiting for the first ad network, try " + std::to_string(++initializationTries));
    if (!GMS::loading) LoadMissingAds();
  }
  LogReadiness();
}

void MV2Ads::LoadMissingAds() {
  // A kind is left alone while any network holds an ad for it or the last request is still within
  // its 60 seconds.
  for (auto kind : {Ads::kInterstitial, Ads::kRewarded})
    if (Ads::Get().Serves(kind) && NetworkWith(kind) < 0 &&
        engine::Clock::unscaledTime >= waterfall[kind].askAgain)
      Load(kind);
  Log::Info("Check to load ads");
}

void MV2Ads::RefreshPanels() {
  GMSPanel::refreshDueToAdLoaded = WatchAdForRacesPanel::refreshDueToAdLoaded = true;
  Log::Info("A Rewarded ad is available , refresh panels.");
}

// Asks the first network that is up and has requests left. One that stays empty is asked at 0, 60,
// 120, 180 and 240 seconds; the request at 300 goes to the next one. Showing an ad resets the
// count, so networks that deliver keep their place.
void MV2Ads::Load(Kind kind) {
  auto& ads = Ads::Get();
  for (int i = 0; i < Ads::kNetworks; ++i) {
    auto& requests = waterfall[kind].requests[size_t(i)];
    if (!ads.IsUp(i) || requests >= kMaxRequests) continue;
    ++requests;
    waterfall[kind].askAgain = engine::Clock::unscaledTime + kPatience;
    Log::Info(std::string("Load ") + kNames[kind] + " Ads with network = " + NetworkName(i));
    return ads.Load(SlotOf(i, kind));
  }
  // askAgain isn't moved here, so the following polls try again.
  Log::Warning(std::string("Unable to load ") + (kind == Ads::kRewarded ? "a Rewarded" : "an interstitial") +
               " Ad, either clients are not initialized, number of requests have been reached.");
}

// ---------------------------------------------------------------- showing

bool MV2Ads::Show(Kind kind) {
  Log::Info(std::string(kNames[kind]) + " ad ready: " + ForEachNetwork(LoadedAds(kind)));
  int network = NetworkWith(kind);
  // Cleared whether or not an ad is found, so the next poll may ask for a load at once.
  waterfall[kind].askAgain = 0;
  if (network < 0) return false;
  waterfall[kind].requests[size_t(network)] = 0;
  showingNetwork = network;
  Ads::Get().Show(SlotOf(network, kind));
  return true;
}

void MV2Ads::ShowInterstitialAds() { Show(Ads::kInterstitial); }

bool MV2Ads::ShowRewardedAds(int item) {
  // Set before Show, so that Ended finds the item however early it is called. If no ad comes up,
  // the old item returns, as an ad still running may have to be paid.
  int before = std::exchange(pending, item);
  if (Show(Ads::kRewarded)) return true;
  pending = before;
  return false;
}

// An ad pays once, whatever its network says later.
void MV2Ads::Ended(Kind kind, bool seenToTheEnd) {
  if (kind != Ads::kRewarded) return Log::Info("Interstitial ad has been closed.");
  // Emptied before paying, so a repeated report finds kNothing and passes through either switch
  // without effect.
  int item = std::exchange(pending, kNothing);
  seenToTheEnd ? RewardPlayer(item) : SkippedAd(item);
  Log::Info((seenToTheEnd ? "Rewarded ad has completed. The user should be rewarded now. Network = "
                          : "Ad skipped = ") +
            NetworkName(showingNetwork));
}

void MV2Ads::RewardPlayer(int item) {
  // Cases that break count towards the ad objective below. Tournament and championship return
  // first, so they aren't counted here.
  switch (item) {
    case kTournament:
    case kChampionship:
      if (auto lost = LostEventPanel::inst) lost->AdEnded(true);
      return;
    case kMaintenance:
      RefillPanel::CollectRefill();
      break;
    case kSafeBox:
      Loot::Collect(Loot::kSafeBox);
      break;
    case kRankedPoints:
      MVWatchAdPanel::CollectReward();
      MVWatchAdPanel::Answer(true);
      break;
    case kRacePerk:
      WatchAdForRacesPanel::CollectReward();
      break;
    case kDailyReward:
      Loot::Collect(Loot::kDailyReward);
      break;
    default:
      return;
  }
  ObjectifPanel::AddToObjectifCount(ObjectifPanel::kAd);
}

void MV2Ads::SkippedAd(int item) {
  switch (item) {
    case kTournament:
    case kChampionship:
      if (auto lost = LostEventPanel::inst) lost->AdEnded(false);
      return;
    case kMaintenance:
      return RefillPanel::WatchAdFailedOrSkipped();
    case kSafeBox:
    case kDailyReward:
      // Both loot items share one flag, so either of them releases it.
      return Loot::AdFailedOrSkipped();
    case kRankedPoints:
      return MVWatchAdPanel::Decline();
    case kRacePerk:
      return WatchAdForRacesPanel::WatchAdFailedOrSkipped();
  }
}
}  // namespace game
