#pragma once
#include <algorithm>

namespace game {
struct Statistics {
  inline static int wins = 0, loses = 0, winsOnline = 0, losesOnline = 0;
  inline static int winByTime = 0, losesByTime = 0, winByDistance = 0, losesByDistance = 0;
  inline static int winByTimeOnline = 0, losesByTimeOnline = 0, winByDistanceOnline = 0,
                    losesByDistanceOnline = 0;
  inline static int totalRacesOnline = 0, totalPrivateRacesOnline = 0;
  inline static int totalDailyDone = 0, totalCarAttackDone = 0, totalWeekEndDone = 0;
  inline static int totalGhostDone = 0, totalTuneDone = 0, totalCosmeticDone = 0;
  inline static int winningStreak = 0, losingStreak = 0, recordWinningStreak = 0, recordLosingStreak = 0;
  static int totalRaces() { return wins + loses; }
  static void CountRace(bool won) {
    ++(won ? wins : loses);
    int& streak = won ? winningStreak : losingStreak;
    int& record = won ? recordWinningStreak : recordLosingStreak;
    record = std::max(record, ++streak);
    (won ? losingStreak : winningStreak) = 0;
  }
  inline static int tournamentWins = 0, tournamentLoses = 0, tournamentTotalRaces = 0;

  // The cars that hold the records of all cars.
  inline static int carBestRecord = 0, carBestRecordMile = 0, carBestTrapSpeed = 0, carBestMileTrapSpeed = 0;
  inline static int carBestSpeedRecord = 0, carBestReaction = 0, carBestRecordTo100 = 0;
};
}  // namespace game
