#pragma once

namespace game {
struct MV2Ads {
  static bool IsARewardedVideoAdReady() { return false; }
};
}  // namespace game
