#pragma once

namespace game {
struct MyAnalyticsScript {
  static void PlayerGroup() {}
  static void LevelUp() {}
  static void DeviceRating() {}
  // By tier.
  static void ChampionshipDone(int) {}
  static void LadderDone(int) {}
  static void TierCupDone(int) {}
  // By challenger.
  static void TimeAttackChallengeDone(int) {}
  static void TimeAttackMileChallengeDone(int) {}
  static void AccelerationAttackChallengeDone(int) {}
  static void SpeedAttackChallengeDone(int) {}
};
}  // namespace game
