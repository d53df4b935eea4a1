#pragma once
#include "game/store/store_card.h"

namespace game {
// What the store gives without real money, each at its own pace: a crate for medals, now and then for
// nothing; boosts and a safe with medals for watching a video ad.
struct Loot {
  enum Item { kRedeem, kDailyReward, kSafeBox, kItems };

  static StoreCard::Offer Offer(int item);
  static bool IsReady(int item);  // now, and without paying for it
  static int UnseenCount();       // of those that are; for badges
  static void Seen();

  static void Redeem();  // opens the crate, if the player can pay it
  static void WatchAd(int item);
  static void Collect(int item);  // Its ad has played to the end.
  static void AdFailedOrSkipped() { adInUse = false; }

 private:
  inline static bool adInUse = false;  // Further presses are ignored until the ad reports back.
};
}  // namespace game
