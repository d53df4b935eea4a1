#pragma once
#include "engine/core/behaviour.h"
#include "platform/ads.h"

namespace game {
// Full-screen video ads. Keeps one of each kind loaded, from the first network that has one.
class MV2Ads : public engine::Behaviour {
 public:
  // What the player gets for watching an ad to its end.
  enum RewardedAdItem {
    kNothing = -1,
    kMaintenance,
    kTournament = 3,  // one more try
    kChampionship,
    kSafeBox,
    kRankedPoints,
    kRacePerk,
    kDailyReward
  };

  static bool IsAnInterstitialAdReady();
  static bool IsAnInterstitialAdAwaited();  // They are served here, but none has loaded yet.
  static bool IsARewardedVideoAdReady();
  static void RestartAllAdsAndInterstitialRequestCounts();
  static void LoadInterstitialAds() { Load(platform::Ads::kInterstitial); }
  static void LoadRewardedAds() { Load(platform::Ads::kRewarded); }
  static void InitalizeAdNetwork(int network);
  static void ShowInterstitialAds();
  static bool ShowRewardedAds(int item);  // Returns false if no ad is ready; no callback follows then.

  void Enabled() override;
  void Disabled() override;
  void Frame() override;

 private:
  using Kind = platform::Ads::Kind;
  inline static int pending = kNothing;

  float updateTimer = -1;
  int initializationTries = 0;
  bool lastRewardedAdState = false;

  static int NetworkWith(Kind kind);
  static int CountNumberOfInterstitialAdsReady();
  static int CountNumberOfRewardedAdsReady();
  static void LogReadiness();
  static void LoadMissingAds();
  static bool Show(Kind kind);
  static void Load(Kind kind);
  static void Ended(Kind kind, bool seenToTheEnd);
  static void RewardPlayer(int item);
  static void SkippedAd(int item);
  static void RefreshPanels();  // The store and the refill popup poll once a second instead.
};
}  // namespace game
