#pragma once
#include "game/state/numbered.h"

namespace game {
struct RequirementScript {
  // Whether an item has to be earned before it can be bought.
  static bool CheckIfCarPaintNeedRequirement(int item);
  static bool CheckIfCompleteNeedRequirement(int item);
  static bool CheckIfHoodNeedRequirement(int item);
  static bool CheckIfSideNeedRequirement(int item);

  // Items whose unlocking the player has noticed.
  inline static Owned carsRequirementNotificationSeen{}, carPaintRequirementNotificationSeen{};
  inline static Owned completeRequirementNotificationSeen{}, hoodRequirementNotificationSeen{};
  inline static Owned sideRequirementNotificationSeen{}, chassisRequirementNotificationSeen{};
  inline static Owned wheelsRequirementNotificationSeen{}, spoilerRequirementNotificationSeen{};

  // How many of those are still to be noticed.
  inline static int carPaintTotalNotificationToDisplay = 0, completeTotalNotificationToDisplay = 0;
  inline static int hoodTotalNotificationToDisplay = 0, sideTotalNotificationToDisplay = 0;
  inline static int chassisTotalNotificationToDisplay = 0, wheelsTotalNotificationToDisplay = 0;
  inline static int spoilerTotalNotificationToDisplay = 0;
};
}  // namespace game
