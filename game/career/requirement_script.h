#pragma once
#include <span>
#include <string>

#include "engine/core/event.h"
#include "game/state/numbered.h"

namespace game {
// Which items of a kind are open to the player, by number.
struct Unlocks {
  Owned isMet{}, isSeen{};             // seen: the player has noticed it
  int totalNotificationToDisplay = 0;  // open, and neither owned nor noticed yet
};

// Items that must be earned before they can be bought.
class Requirements : public Unlocks {
 public:
  struct Item;
  Requirements(const Owned& owned, std::span<const Item> items) : owned(owned), items(items) {}

  Numbered<std::string, 100> text;  // what must be done for it
  bool Needs(int number) const;     // it must be earned
  void Construct();
  void CheckForNotificationsSeen();  // after a change of isSeen

 private:
  const Owned& owned;
  std::span<const Item> items;
  bool isConstructed = false;  // once in this run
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

  static Requirements cars, carPaint, complete, hood, side, wheels, spoiler;
  inline static ChassisRequirements chassis;
  inline static engine::Event<> notificationsChanged;  // badges show other numbers

  static void ConstructAllRequirements();
  static int TotalForBodyShop();  // of its badge
  // The tier scales the task. The tasks from kStage6 on don't depend on it.
  static bool CheckForRequirement(Task task, int tier = 1);
  static std::string CheckForRequirementString(Task task, int tier = 1);
  static std::string CheckForRequirementStageString(int tier);
  static std::string CheckForRequirementStage6And7String();
};
}  // namespace game
