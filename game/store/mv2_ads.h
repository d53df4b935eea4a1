#pragma once

namespace game {
struct MV2Ads {
  static bool IsAnInterstitialAdReady() { return false; }
  static bool IsARewardedVideoAdReady() { return false; }
};
}  // namespace game
