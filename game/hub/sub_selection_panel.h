#pragma once
#include "engine/core/behaviour.h"

namespace game {
class SubSelectionPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<SubSelectionPanel> inst;
  void RefreshMedalNotification() {}
  void InstantiateCarPanelForTheFirstTime() {}
  void RefreshNotificationCount(int count) {}  // of changed specifications
};
}  // namespace game
