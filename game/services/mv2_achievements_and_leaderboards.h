#pragma once

namespace game {
struct MV2AchievementsAndLeaderboards {
  static void SubmitScore() {}
  static void CheckForAchievements() {}
  static void AchievementsLevel() {}
};
}  // namespace game
