#pragma once

namespace game {
struct MV2Ads {
  static bool IsAnInterstitialAdReady() { return false; }
  static void ShowInterstitialAds() {}
  static bool IsARewardedVideoAdReady() { return false; }
};
}  // namespace game
