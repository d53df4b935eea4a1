/*
 * Decides which cars and body shop items the player has earned, and counts those still to be
 * announced. kTasks says how to measure each task, and the item tables tie item numbers to a task
 * and a tier. Construct evaluates one kind into isMet and text, then recounts its badge, which
 * also raises notificationsChanged. isMet is a snapshot, so later progress shows only after
 * Construct runs again. Chassis work alike, but take their unlocks from the cars owned.
 */
#include "game/career/requirement_script.h"

#include <algorithm>

#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(RequirementPanel)

namespace {
using enum RequirementScript::Task;

// Turns a finished series of challengers into a value that CheckForRequirement accepts. Finished
// means that the counter has gone past the total: with a total of 10, a counter of 11 returns the
// tier, while 10 returns 0.
int IfAbove(int counter, int total, int tier) { return counter > total ? tier : 0; }

// How much of a task is done, and how much each tier asks for.
const struct {
  // The entries stand in the order of Task, which indexes them, so a new task needs its entry at
  // the same place. A task is met when done(tier) reaches perTier * tier.
  int perTier;
  int (*done)(int tier);
  const char *before, *after;
} kTasks[] = {
    {1, [](int) { return 0; }, "", ""},  // An item without a task stays locked.
    {0, [](int) { return 0; }, "", ""},
    {1,
     [](int tier) {
       // Tiers 6 and 7 count only once they are unlocked. At stage 4 the result is 3, which meets
       // tiers 1 to 3.
       bool isOpen = tier < 6 || (tier == 6 ? GMS::hasUnlockTier6 : GMS::hasUnlockTier7);
       return isOpen ? GMS::stage - 1 : 0;
     },
     "", ""},
    {RequirementScript::mvPointsPerTier, [](int) { return GMS::mvPoints; }, "", ""},
    {1, [](int) { return GMS::totalCarAttackDone; }, "RequirementRacesCompleteMainText",
     "RequirementCarAttackSubText"},
    {1,
     [](int tier) { return IfAbove(GMS::ladderCurrentChallenger[tier], GMS::ladderTotalChallengers, tier); },
     "RequirementLadderMainText", ""},
    {2, [](int) { return GMS::totalDailyDone; }, "RequirementRacesCompleteMainText",
     "RequirementDailySubText"},
    {3, [](int) { return GMS::tournamentWins; }, "RequirementRacesCompleteMainText",
     "RequirementTournamentSubText"},
    {RequirementScript::levelUpPerTier, [](int) { return GMS::level; }, "RequirementLevelMainText", ""},
    {RequirementScript::weekEndPerTier, [](int) { return GMS::totalWeekEndDone; },
     "RequirementRacesCompleteMainText", "RequirementWeekEndSubText"},
    {RequirementScript::racesPerTier, [](int) { return GMS::wins; }, "RequirementRacesMainText",
     "RequirementRacesSubText"},
    {1, [](int tier) { return IfAbove(GMS::tierCurrentChallenger[tier], GMS::tierTotalChallengers, tier); },
     "RequirementTierCupMainText", ""},
    {RequirementScript::specialChallengesPerTier, [](int) { return GMS::totalGhostDone; },
     "RequirementRacesCompleteMainText", "RequirementGhostAttackSubText"},
    {RequirementScript::specialChallengesPerTier, [](int) { return GMS::totalCosmeticDone; },
     "RequirementRacesCompleteMainText", "RequirementCosmeticAttackSubText"},
    {RequirementScript::specialChallengesPerTier, [](int) { return GMS::totalTuneDone; },
     "RequirementRacesCompleteMainText", "RequirementTuneAttackSubText"},
    {1, [](int tier) { return GMS::hasUnlockTier6 ? tier : 0; }, "RequirementTier6Text", ""},
    {1, [](int tier) { return GMS::hasUnlockTier7 ? tier : 0; }, "RequirementTier7Text", ""},
    {1,
     [](int tier) {
       // This counter isn't kept per tier. Returning the tier itself meets the requirement
       // whichever tier was asked for.
       return IfAbove(GMS::timeAttackCurrentChallenger, GMS::timeAttackTotalChallengers, tier);
     },
     "RequirementTimeAttackMainText", ""},
    {1,
     [](int tier) {
       return IfAbove(GMS::timeAttackMileCurrentChallenger, GMS::timeAttackMileTotalChallengers, tier);
     },
     "RequirementTimeAttackMileMainText", ""},
    {1,
     [](int tier) {
       return IfAbove(GMS::accelerationAttackCurrentChallenger, GMS::accelerationAttackTotalChallengers,
                      tier);
     },
     "RequirementAccelerationAttackMainText", ""},
    {1,
     [](int tier) {
       return IfAbove(GMS::speedAttackCurrentChallenger, GMS::speedAttackTotalChallengers, tier);
     },
     "RequirementTopSpeedAttackMainText", ""},
};
}  // namespace

struct Requirements::Item {
  int number;
  RequirementScript::Task task = kNone;
  int tier = 1;
  const int* part = nullptr;  // If set, the car also needs the second part of its tier's content.

  bool IsMet() const { return RequirementScript::CheckForRequirement(task, tier) && (!part || *part > 1); }
};

bool RequirementScript::CheckForRequirement(Task task, int tier) {
  // Both tasks use the tier as an index into their challengers, so it is checked before the
  // lookup.
  if ((task == kLadder || task == kTierCup) && (tier < 1 || tier > 7)) return false;
  return kTasks[task].done(tier) >= kTasks[task].perTier * tier;
}

std::string RequirementScript::CheckForRequirementString(Task task, int tier) {
  auto& [perTier, done, before, after] = kTasks[task];
  std::string count = std::to_string(perTier * tier);
  if (task == kNone || task == kMet) return "";
  if (task == kStage) return CheckForRequirementStageString(tier);
  // From kStage6 on the text stands alone without a number, so this test relies on the order of
  // Task.
  if (task >= kStage6) return Tr(before);
  if (task == kRank)
    return "<sprite=points> " + GMS::ColorToHexForRichText(ColorsAndSprites::mvPointColor) + count +
           " +</color>";
  // kTournament at tier 4 gives its first words, then 12, then its closing words. kLevel at tier 2
  // ends in "20 +".
  std::string text = Tr(before) + " " + count;
  if (task == kLevel) text += " +";
  return *after ? text + " " + Tr(after) : text;
}

std::string RequirementScript::CheckForRequirementStage6And7String() {
  return Tr("RequirementTier6And7Text");
}

namespace {
using Item = Requirements::Item;
// Every table must ascend by number, since Needs does a binary search and Construct takes the last
// entry as the highest. Car 30 needs 6 * 1000 points and also GMS::stage5Part at 2 or more.
constexpr Item kCars[] = {{5, kStage, 1},  {9, kRank, 2},
                          {10, kStage, 2}, {13, kRank, 3},
                          {15, kStage, 3}, {19, kRank, 4},
                          {20, kStage, 4}, {23, kRank, 5},
                          {25, kStage, 5}, {30, kRank, 6, &GMS::stage5Part},
                          {35, kStage, 6}, {40, kRank, 7, &GMS::stage6Part},
                          {45, kStage, 7}, {50, kRank, 8, &GMS::stage7Part}};
// clang-format off
constexpr Item kCarPaint[] = {{6, kCarAttack, 2}, {10, kLadder, 2}, {12, kMet}, {13, kRank, 3}, {16, kDaily, 4},
                              {17, kTournament, 4}, {24, kMet}, {25, kRank, 5},
                              {27}, {29}, {30}, {33}, {35}, {37}, {39}, {40}, {43}, {45}, {47}, {48}, {50}};
// An entry with only a number has the task kNone at tier 1, so 0 >= 1 fails and it stays locked.
// kMet asks for 0 and is met from the start. An item that isn't in the table doesn't have to be
// earned.
constexpr Item kComplete[] = {{9, kMet}, {10, kLevel, 2}, {13, kDaily, 3}, {15, kMet}, {16, kWeekEnd, 4},
                              {19, kRank, 4}, {23, kTournament, 5}, {25, kRank, 5},
                              {28}, {29}, {30}, {33}, {34}, {37}, {38}, {40}, {43}, {45}, {47}, {49}, {50}};
constexpr Item kHood[] = {{9, kMet}, {10, kRaces, 2}, {14, kCarAttack, 3}, {15, kMet}, {19, kTierCup, 4},
                          {20, kRank, 4}, {24, kDaily, 5}, {25, kRank, 5},
                          {28}, {29}, {30}, {34}, {35}, {37}, {39}, {40}, {44}, {45}, {47}, {49}, {50}};
constexpr Item kSide[] = {{7, kCarAttack, 2}, {10, kRank, 2}, {11, kTierCup, 3}, {14, kLadder, 3}, {18, kMet},
                          {20, kMet}, {22, kWeekEnd, 5}, {25, kRank, 5},
                          {26}, {29}, {30}, {34}, {35}, {37}, {38}, {39}, {44}, {45}, {47}, {49}, {50}};
constexpr Item kWheels[] = {{6, kDaily, 2}, {8, kWeekEnd, 2}, {14, kRank, 3}, {15, kMet}, {18, kMet},
                            {20, kLadder, 4}, {23, kRank, 5}, {25, kCarAttack, 5},
                            {27}, {28}, {30}, {31}, {34}, {38}, {40}, {41}, {44}, {47}, {49}, {50}};
constexpr Item kSpoiler[] = {{8, kTournament, 2}, {10, kTierCup, 2}, {13, kWeekEnd, 3}, {14, kRank, 3}, {17, kMet},
                             {20, kCarAttack, 4}, {22, kRank, 5}, {24, kMet},
                             {28}, {29}, {30}, {32}, {35}, {37}, {39}, {40}, {42}, {45}, {46}, {49}, {50}};
// clang-format on
}  // namespace

// Each kind keeps a reference to the player's owned list, not a copy, so a recount sees new
// purchases. The tables are static, so the spans to them stay valid.
Requirements RequirementScript::cars{GMS::carBought, kCars};
Requirements RequirementScript::carPaint{GMS::colorBought, kCarPaint};
Requirements RequirementScript::complete{GMS::completeLogoBought, kComplete};
Requirements RequirementScript::hood{GMS::hoodLogoBought, kHood};
Requirements RequirementScript::side{GMS::sideLogoBought, kSide};
Requirements RequirementScript::wheels{GMS::wheelsBought, kWheels};
Requirements RequirementScript::spoiler{GMS::spoilerBought, kSpoiler};

static void Recounted() {
  if (GMS::isLoaded) GMS::SaveRequirementNotificationsSeen();
  RequirementScript::notificationsChanged.Raise();
}

bool Requirements::Needs(int number) const {
  return std::ranges::binary_search(items, number, {}, &Item::number);
}

// CheckForRequirementString begins a points requirement with this same tag, so the two must change
// together.
std::string Requirements::Words(int number) const {
  return (text[number].starts_with("<sprite=points>") ? Tr("MVPointsText") + " " : "") + text[number];
}

void Requirements::Construct() {
  // On the first call only, numbers without a requirement lose their seen flag, as the recount
  // visits just the listed items.
  if (!std::exchange(isConstructed, true))
    for (int n = 0; n <= items.back().number; ++n)
      if (!Needs(n)) isSeen[n] = false;
  for (auto& item : items) {
    isMet[item.number] = item.IsMet();
    text[item.number] = RequirementScript::CheckForRequirementString(item.task, item.tier);
  }
  CheckForNotificationsSeen();
}

void Requirements::CheckForNotificationsSeen() {
  totalNotificationToDisplay = 0;
  for (auto& item : items) {
    int n = item.number;
    totalNotificationToDisplay += isMet[n] && !isSeen[n] && !owned[n];
    // An owned item counts as seen. One that is no longer met loses the flag, so earning it again
    // announces it again. One that is met, unseen and not owned has added 1 above and stays unseen
    // until a screen marks it.
    isSeen[n] = owned[n] || (isSeen[n] && isMet[n]);
  }
  Recounted();
}

void ChassisRequirements::Construct() {
  // Car 0 is the project car, so there are numberOfCars + 1 entries to copy.
  std::copy_n(GMS::carBought.begin(), GMS::numberOfCars + 1, isMet.begin());
  isSeen[0] = isSeen[1] = true;  // The project car's and the first car's chassis are never announced.
  CheckForNotificationsSeen();
}

// Only the project car can wear another chassis.
void ChassisRequirements::CheckForNotificationsSeen() {
  totalNotificationToDisplay = 0;
  // The selected car is tested in the loop's condition, so with any other car the total stays 0
  // and the seen flags keep their values.
  for (size_t n = 0; GMS::carSelected == 0 && n < isMet.size(); ++n) {
    totalNotificationToDisplay += isMet[n] && !isSeen[n];
    isSeen[n] = isSeen[n] && isMet[n];
  }
  Recounted();
}

void RequirementScript::ConstructAllRequirements() {
  // Each kind recounts for itself, so this raises notificationsChanged eight times with the
  // chassis, and a listener can run before the later kinds are rebuilt.
  for (auto* kind : {&cars, &carPaint, &complete, &hood, &side, &wheels, &spoiler}) kind->Construct();
  chassis.Construct();
}

int RequirementScript::TotalForBodyShop() {
  int total = chassis.totalNotificationToDisplay;
  for (auto* kind : {&carPaint, &complete, &hood, &side, &wheels, &spoiler})
    total += kind->totalNotificationToDisplay;
  return total;
}

std::string RequirementScript::CheckForRequirementStageString(int tier) {
  // Outside 1 to 7 the text is empty and no name is looked up.
  if (tier < 1 || tier > 7) return "";
  return Tr("RequirementStagePart1Text") + " " + GMS::bossName[tier] + Tr("RequirementStagePart2Text") + " " +
         GMS::stageName[tier];
}
}  // namespace game
