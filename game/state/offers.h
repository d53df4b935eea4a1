#pragma once
#include <string>

namespace game {
struct Cooldown;

// Asks the clock whether a cooldown is running.
struct OnCooldown {
  Cooldown& cooldown;
  int length;  // seconds
  operator bool() const;
};

// Timed events and rewards, and the store's offers.
// Intervals in seconds; the cooldown clock keeps these flags.
struct Offers {
  inline static bool watchAdAvailable = true, watchAdIsOnCoolDown = false, watchAdAlreadyCheckedInApp = false;
  inline static int watchAdTimeInterval = 86400;
  inline static bool mvWatchAdDone = true, mvPointsBonusActivated = false;
  inline static int mvWatchAdTimeInterval = 3600;

  // An event that is done waits for its cooldown.
  inline static bool dailyChallengeDone = false, weekEndChallengeDone = false, carChallengeDone = false;
  inline static bool ghostAttackDone = false, cosmeticAttackDone = false, tuneAttackDone = false;
  inline static int dailyTimeInterval = 86400, carChallengeTimeInterval = 21600;
  inline static int ghostAttackTimeInterval = 86400, cosmeticAttackTimeInterval = 86400;
  inline static int tuneAttackTimeInterval = 86400;

  inline static bool firstInAppPurchased = false;
  inline static float firstInAppPurchasedTime = 0, firstInAppPurchaseTimeWait = 360;
  inline static bool dailyOfferAvailable = false, dailyOfferAlreadyCheckedInApp = false;
  inline static bool dailyOfferTokenAlreadyCheckedInApp = false, dailyOfferMedalAlreadyCheckedInApp = false;
  inline static int lastDailyOfferDay = -1, lastTimeDaysRemaining = -1;

  inline static int limitedOfferDay = 1;
  inline static int limitedOfferTimeInterval = 10800, limitedOfferAgainTimeLimit = 1800;
  inline static bool limitedOfferAvailable = false;
  static const OnCooldown limitedOfferOnCooldown, weekEndOnCooldown;
  inline static bool limitedOfferStartedInBackground = false, limitedOfferAgainStartedInBackground = false;
  inline static bool limitedOfferAlreadyShown = false, limitedOfferAlreadyCheckedInApp = false;
  inline static bool limitedOfferAgainAlreadyChecked = false, limitedOfferAlreadyBought = false;

  inline static bool starterPackAvailable = true;
  inline static int starterPackTimeInEffect = 259200, starterPackTimeLimit = 1800;
  inline static bool starterPackAlreadyShown = false, starterPackAlreadyCheckedInApp = false;
  inline static bool starterPackAlreadyBought = false;

  inline static bool weekEndSaleAlreadyShown = false, weekEndSaleAlreadyShownForNow = false;
  inline static bool weekEndOfferAlreadyCheckedInApp = false, weekEndOfferAlreadyBought = false;
  inline static bool megaSaleOnlyOnce = false, megaSaleAlreadyCheckedInApp = false;

  inline static bool hasTriedToCheckToday = false, isWeekEnd = false;
  inline static std::string today;      // "Monday" ..
  inline static int day = 0;            // of the month; 0: not known
  inline static int daysRemaining = 0;  // to the next week-end
  inline static int weekNumber = 1;     // of the month, 1..4

  static bool IsDailyOfferAvailable();
};
}  // namespace game
