#pragma once

namespace game {
struct TuneAttackPanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
  static void RandomizeTuneRequirements() {}    // what the next car must have tuned
};
}  // namespace game
