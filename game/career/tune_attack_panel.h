#pragma once

namespace game {
struct TuneAttackPanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
};
}  // namespace game
