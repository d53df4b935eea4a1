#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The badges on the hub's tabs: affordable kits in the garage, and unseen items in the body shop.
class PlayerHomeTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<PlayerHomeTabMenu> inst;

  void RefreshBodyShopNotification();

  void Created() override;
  void Frame() override;
  void Destroyed() override;

 private:
  engine::Wired<engine::Text> garageNotificationValueText{this, "garageNotificationValueText"},
      bodyshopNotificationValueText{this, "bodyshopNotificationValueText"};
  int subscription = 0;
};

}  // namespace game
