#pragma once

namespace game {
// Reports the player's progress as analytics events.
struct MyAnalyticsScript {
  static void PlayerGroup();
  static void LevelUp();
  static void DeviceRating();
  // By tier.
  static void ChampionshipDone(int tier);
  static void LadderDone(int tier);
  static void TierCupDone(int tier);
  static void TierPurchased(int tier);
  // By challenger.
  static void TimeAttackChallengeDone(int challenge);
  static void TimeAttackMileChallengeDone(int challenge);
  static void AccelerationAttackChallengeDone(int challenge);
  static void SpeedAttackChallengeDone(int challenge);
  // Every fifty races.
  static void MultiplayerRaces(int totalRacesOnline);
  static void MultiplayerPrivateRaces(int totalPrivateRacesOnline);
};
}  // namespace game
