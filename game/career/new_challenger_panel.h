#pragma once

namespace game {
struct NewChallengerPanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
};
}  // namespace game
