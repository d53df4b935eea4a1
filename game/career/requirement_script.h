#pragma once
#include <span>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/core/event.h"
#include "game/state/numbered.h"

namespace game {
// Which items of a kind are open to the player, by number.
struct Unlocks {
  Owned isMet{}, isSeen{};             // An item is seen once a screen has shown it unlocked.
  int totalNotificationToDisplay = 0;  // Counts the unlocked items that are neither owned nor seen.
};

// Items that must be earned before they can be bought.
class Requirements : public Unlocks {
 public:
  struct Item;
  Requirements(const Owned& owned, std::span<const Item> items) : owned(owned), items(items) {}

  Numbered<std::string, 100> text;      // Each item's requirement, in the player's language.
  std::string Words(int number) const;  // The same as a screen writes it: points have their name before them.
  bool Needs(int number) const;         // Whether the item must be earned.
  bool IsOpen(int number) const { return !Needs(number) || isMet[number]; }
  void Construct();
  void CheckForNotificationsSeen();  // Recounts the badge. Call it after changing isSeen.

 private:
  const Owned& owned;
  std::span<const Item> items;
  bool isConstructed = false;
};

// A chassis is unlocked by owning its car.
struct ChassisRequirements : Unlocks {
  void Construct();
  void CheckForNotificationsSeen();
};

// What the player must have done for certain cars and body shop items. A screen that shows an item which is
// met but not yet seen plays the unlock effect, copies isMet to isSeen and recounts that kind.
struct RequirementScript {
  enum Task {
    kNone,
    kMet,
    kStage,
    kRank,
    kCarAttack,
    kLadder,
    kDaily,
    kTournament,
    kLevel,
    kWeekEnd,
    kRaces,
    kTierCup,
    kGhostAttack,
    kCosmeticAttack,
    kTuneAttack,
    kStage6,
    kStage7,
    kTimeAttack,
    kTimeAttackMile,
    kAccelerationAttack,
    kTopSpeedAttack
  };

  static constexpr int mvPointsPerTier = 1000, racesPerTier = 75, levelUpPerTier = 10, weekEndPerTier = 1,
                       specialChallengesPerTier = 3;

  static Requirements cars, carPaint, complete, hood, side, wheels, spoiler;
  inline static ChassisRequirements chassis;
  inline static engine::Event<> notificationsChanged;  // Raised after each recount.

  static void ConstructAllRequirements();
  static int TotalForBodyShop();  // Returns the number on the body shop's badge.
  // The tier scales the task. The tasks from kStage6 on don't depend on it.
  static bool CheckForRequirement(Task task, int tier = 1);
  static std::string CheckForRequirementString(Task task, int tier = 1);
  static std::string CheckForRequirementStageString(int tier);
  static std::string CheckForRequirementStage6And7String();
};

// Marks the box in which a screen shows a requirement. It has no logic.
class RequirementPanel : public engine::Behaviour {};
}  // namespace game
