#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "game/state/numbered.h"

namespace game {
// Tells the game services about scores and achievements. Nothing happens while nobody is signed in; what was
// missed then is made up for at the next sign-in.
class MV2AchievementsAndLeaderboards : public engine::Behaviour {
 public:
  // The achievements that were already unlocked or revealed, so that the service isn't told twice. Saved
  // games keep these flags.
  inline static Numbered<bool, 100> achievementDone{};
  inline static Numbered<bool, 20> achievementRevealDone{};

  static void SubmitScore();
  static void SubmitScoreInRace();  // Reports only the scores that have changed.

  static void CheckForAchievements();  // Checks every group.
  static void CheckForAchievementsInRace();
  static void CheckForAchievementsInChallenges();
  // Each of these checks one group, right after the event that can unlock it.
  static void AchievementsLevel();
  static void AchievementsFirstCarBought();
  static void AchievementsCarPack();
  static void AchievementsCarStage();
  static void AchievementsLicensePlate();
  static void AchievementsInApp();

  // Those of tiers 6 and 7 are hidden at first.
  static void RevealBossLeader();
  static void RevealCarCollection();
  static void RevealTuningKitStages();
  static void RevealRecordQuarterMile();
  static void RevealRecordMile();
  static void RevealAccelerationRecord();

  static void TellPlayerName();
  static void UnlockRestoredAchievements();  // A saved game may have earned them on another device.

  // The service's own screens.
  static void ShowWorldRanking();
  static void ShowLeaderboards();
  static void ShowAchievements();
  static void AskForWorldRanking();  // GMS::OnLocalUserScoreLoaded gets the answer

  void Started() override;
  void Refreshed() override;
};
}  // namespace game
