#pragma once
#include <string>

namespace game {
// The connection, the choices for online play and the ranked points.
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
}  // namespace game
