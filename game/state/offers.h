#pragma once
#include <string>

namespace game {
// Timed events and rewards, the store's offers, connection, online play, and the cars' potential.
// Intervals in seconds; the cooldown clock keeps these flags.
struct Offers {
  inline static bool watchAdAvailable = true, watchAdIsOnCoolDown = false, watchAdAlreadyCheckedInApp = false;
  inline static int watchAdTimeInterval = 86400;
  inline static bool mvWatchAdDone = true, mvPointsBonusActivated = false;
  inline static int mvWatchAdTimeInterval = 3600;

  // Done: waits for its next period.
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
  inline static bool limitedOfferAvailable = false, limitedOfferOnCooldown = false;
  inline static bool limitedOfferStartedInBackground = false, limitedOfferAgainStartedInBackground = false;
  inline static bool limitedOfferAlreadyShown = false, limitedOfferAlreadyCheckedInApp = false;
  inline static bool limitedOfferAgainAlreadyChecked = false, limitedOfferAlreadyBought = false;

  inline static bool starterPackAvailable = true;
  inline static int starterPackTimeInEffect = 259200, starterPackTimeLimit = 1800;
  inline static bool starterPackAlreadyShown = false, starterPackAlreadyCheckedInApp = false;
  inline static bool starterPackAlreadyBought = false;

  inline static bool weekEndOnCooldown = false;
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

struct Online {
  inline static bool internetConnection = false;
  inline static bool lanMode = false, rankedMatch = false, tierDomain = true;
  inline static bool lastQuarterMileSelectedForMultiplayer = true, lastTierFilterForMultiplayer = true;
  inline static bool lastLanModeForMultiplayer = false, lastRankedMatchForMultiplayer = false;
  inline static int mvPoints = 0, maxMvPoints = 0;
  inline static std::string rank = "Amateur";
  inline static float mvPointsGainBonus = 1, mvPointsGainMaxBonus = 2;
  inline static int lastOnlineRacesAnalyticBracket = -1, lastOnlinePrivateRacesAnalyticBracket = -1;
};

// What the simulated quarter mile of a car says about it: 0..1000, and seconds.
struct Potential {
  inline static float potential = 0, potentialTime = 20, computerPotentialTime = 20;
  inline static bool potentialChecked = false, computerPotentialChecked = false;
};
}  // namespace game
