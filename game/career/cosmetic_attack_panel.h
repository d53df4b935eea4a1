#pragma once

namespace game {
struct CosmeticAttackPanel {
  inline static bool showInterstitial = false;  // the ad after the event was shown
  inline static int carPaintReqNumber = 1, spoilerReqNumber = 1, wheelReqNumber = 1;  // what a car must wear
  static void RandomizeCosmeticRequirements() {}                                      // the next ones
};
}  // namespace game
