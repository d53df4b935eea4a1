#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The bar at the top of the menus.
class GMSPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<GMSPanel> inst;
  void RefreshMaintenance() {}
  void RefreshCurrency() {}
  void RefreshCurrencyEffect() {}
  void RefreshPlayer() {}
  void RefreshRankingEffect() {}
  void RefreshMaintenanceEffect() {}
  void RefreshPotential() {}
  void RefreshCarSelected() {}
  void RefreshGlobalRanking() {}
  void RefreshInAppNotification() {}
  void DeactivateInputField() {}
};

}  // namespace game
