/*
 * Offers a start function that can be called without any effect.
 */
#pragma once

namespace game {
struct LimitedOfferPanel {
  static void StartFunction() {}
};
}  // namespace game
