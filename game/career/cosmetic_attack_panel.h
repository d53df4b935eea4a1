#pragma once

namespace game {
struct CosmeticAttackPanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
};
}  // namespace game
