#pragma once
#include "game/state/numbered.h"

namespace game {
struct RequirementScript {
  // Items whose unlocking the player has noticed.
  inline static Owned carsRequirementNotificationSeen{}, carPaintRequirementNotificationSeen{};
  inline static Owned completeRequirementNotificationSeen{}, hoodRequirementNotificationSeen{};
  inline static Owned sideRequirementNotificationSeen{}, chassisRequirementNotificationSeen{};
  inline static Owned wheelsRequirementNotificationSeen{}, spoilerRequirementNotificationSeen{};
};
}  // namespace game
