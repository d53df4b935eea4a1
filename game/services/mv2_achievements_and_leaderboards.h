#pragma once
#include "game/state/numbered.h"

namespace game {
struct MV2AchievementsAndLeaderboards {
  // Unlocked, and revealed in the list of the game services; saved games keep them.
  inline static Numbered<bool, 100> achievementDone{};
  inline static Numbered<bool, 20> achievementRevealDone{};

  static void SubmitScore() {}
  static void CheckForAchievements() {}
  static void AchievementsLevel() {}
  static void AchievementsFirstCarBought() {}
  static void AchievementsCarPack() {}
  static void AchievementsLicensePlate() {}
  // After a race or a solo challenge.
  static void SubmitScoreInRace() {}
  static void CheckForAchievementsInRace() {}
  static void CheckForAchievementsInChallenges() {}
  static void AchievementsCarStage() {}
  static void RevealTuningKitStages() {}
  static void RevealRecordQuarterMile() {}
  static void RevealRecordMile() {}
  static void RevealAccelerationRecord() {}
  static void RevealBossLeader() {}
  static void ShowWorldRanking() {}    // or the sign-in, before it
  static void AskForWorldRanking() {}  // GMS::OnLocalUserScoreLoaded gets the answer
};
}  // namespace game
