#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The hub's tabs for garage, body shop and test drive: their colours and their badges.
class MainMenuTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<MainMenuTabMenu> inst;

  void MainGarage() { Select(0); }
  void MainBodyShop() { Select(1); }
  void MainTestDrive() { Select(2); }
  void MainTitleButton() { Select(-1); }
  void RefreshGarageNotification();
  void RefreshBodyShopNotification();

  void Created() override;
  void Started() override { MainTitleButton(); }
  void Destroyed() override;

 private:
  engine::WiredList<engine::Image> tabs{this, "hubTabs"};  // The first child of each is its icon.
  engine::Wired<engine::Text> garageNotificationValueText{this, "garageNotificationValueText"},
      bodyshopNotificationValueText{this, "bodyshopNotificationValueText"};
  int subscription = 0;

  void Select(int tab);
};

}  // namespace game
