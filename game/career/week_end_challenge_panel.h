#pragma once

namespace game {
struct WeekEndChallengePanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
};
}  // namespace game
