#pragma once
#include "game/store/store_card.h"

namespace game {
// The store's rewards that cost no real money, each with its own cooldown. The crate costs medals and is
// sometimes free; the boosts and the safe cost a video ad.
struct Loot {
  enum Item { kRedeem, kDailyReward, kSafeBox, kItems };

  static StoreCard::Offer Offer(int item);
  static bool IsReady(int item);  // Whether it can be claimed for free now.
  static int UnseenCount();       // Counts the ready items that the player hasn't seen.
  static void Seen();             // Marks the ready items as seen.

  static void Redeem();            // Opens the crate if the player can pay for it.
  static void GiveRandomReward();  // Draws what a crate holds and hands it over.
  static void WatchAd(int item);
  static void Collect(int item);  // Its ad has played to the end.
  static void AdFailedOrSkipped() { adInUse = false; }

 private:
  inline static bool adInUse = false;  // Further presses are ignored until the ad reports back.
};
}  // namespace game
