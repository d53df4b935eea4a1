#pragma once

namespace game {
struct CarAttackPanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
};
}  // namespace game
