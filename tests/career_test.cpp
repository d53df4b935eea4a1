#include "game/career/requirement_script.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace game;

namespace {
struct CareerTest : WorldTest {};

// ---------------------------------------------------------------- what must be earned

TEST_F(CareerTest, WhatOpensCarsAndItems) {
  using Script = RequirementScript;
  struct Case {
    const char* what;
    void (*almost)();
    void (*done)();
    Requirements& kind;
    int item;
    const char* text;
  };
  const Case cases[] = {
      {"a boss", [] { GMS::stage = 1; }, [] { GMS::stage = 2; }, Script::cars, 5,
       "Beat Dravik, the boss of Tier 1"},
      {"rank", [] { GMS::mvPoints = 1999; }, [] { GMS::mvPoints = 2000; }, Script::cars, 9,
       "<sprite=3> <color=#FF9FB2>2000 +</color>"},
      {"rank and new content", [] { GMS::mvPoints = 90000; }, [] { GMS::stage5Part = 2; }, Script::cars, 30,
       "<sprite=3> <color=#FF9FB2>6000 +</color>"},
      {"a boss of a tier to buy", [] { GMS::stage = 7; }, [] { GMS::hasUnlockTier6 = true; }, Script::cars,
       35, "Beat Voldan, the boss of Tier 6"},
      {"dailies", [] { GMS::totalDailyDone = 7; }, [] { GMS::totalDailyDone = 8; }, Script::carPaint, 16,
       "Finish 8 daily challenges"},
      {"tournaments", [] { GMS::tournamentWins = 11; }, [] { GMS::tournamentWins = 12; }, Script::carPaint,
       17, "Finish 12 tournaments"},
      {"the last rung", [] { GMS::ladderCurrentChallenger[2] = 25; },
       [] { GMS::ladderCurrentChallenger[2] = 26; }, Script::carPaint, 10, "Finish the ladder of tier 2"},
      {"level", [] { GMS::level = 19; }, [] { GMS::level = 20; }, Script::complete, 10, "Reach level 20 +"},
      {"wins", [] { GMS::wins = 149; }, [] { GMS::wins = 150; }, Script::hood, 10, "Win 150 races"},
      {"a cup", [] { GMS::tierCurrentChallenger[3] = 5; }, [] { GMS::tierCurrentChallenger[3] = 6; },
       Script::side, 11, "Win the cup of tier 3"},
      {"week-ends", [] { GMS::totalWeekEndDone = 1; }, [] { GMS::totalWeekEndDone = 2; }, Script::wheels, 8,
       "Finish 2 weekend challenges"},
      {"car attacks", [] { GMS::totalCarAttackDone = 3; }, [] { GMS::totalCarAttackDone = 4; },
       Script::spoiler, 20, "Finish 4 car attacks"}};
  GMS::SetLanguage(0);
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    c.almost();
    Script::ConstructAllRequirements();
    EXPECT_FALSE(c.kind.isMet[c.item]);
    EXPECT_EQ(c.kind.text[c.item], c.text);
    EXPECT_TRUE(c.kind.Needs(c.item));
    c.done();
    Script::ConstructAllRequirements();
    EXPECT_TRUE(c.kind.isMet[c.item]);
  }
  EXPECT_FALSE(Script::cars.Needs(6));
  EXPECT_FALSE(Script::carPaint.isMet[27]);  // offered with a later tier only
}

TEST_F(CareerTest, NewItemsAreCountedUntilSeenOrOwned) {
  auto& kind = RequirementScript::carPaint;  // 12 and 24 ask for nothing
  kind.isSeen[7] = true;                     // left over from another version
  kind.Construct();
  EXPECT_EQ(kind.totalNotificationToDisplay, 2);
  EXPECT_FALSE(kind.isSeen[7]);
  kind.isSeen[12] = true;
  GMS::colorBought[24] = true;
  kind.CheckForNotificationsSeen();
  EXPECT_EQ(kind.totalNotificationToDisplay, 0);
  EXPECT_TRUE(kind.isSeen[24]);

  GMS::mvPoints = 3000;  // 13 opens, is seen, and is lost again with an older saved game
  kind.Construct();
  EXPECT_EQ(kind.totalNotificationToDisplay, 1);
  kind.isSeen[13] = true;
  GMS::mvPoints = 2000;
  kind.Construct();
  GMS::mvPoints = 3000;
  kind.Construct();
  EXPECT_EQ(kind.totalNotificationToDisplay, 1);
}

TEST_F(CareerTest, ChassisAreNewForTheProjectCarOnly) {
  auto& chassis = RequirementScript::chassis;
  GMS::carBought[0] = GMS::carBought[1] = GMS::carBought[4] = true;
  GMS::carSelected = 1;
  chassis.Construct();
  EXPECT_EQ(chassis.totalNotificationToDisplay, 0);
  GMS::carSelected = 0;
  chassis.Construct();
  EXPECT_EQ(chassis.totalNotificationToDisplay, 1);
}
}  // namespace
