#pragma once
#include "game/hub/player_home_tab_menu.h"

namespace game {

// The hub's tabs for garage, body shop and test drive. It adds their colours to the badges.
class MainMenuTabMenu : public PlayerHomeTabMenu {
 public:
  void MainGarage() { Select(0); }
  void MainBodyShop() { Select(1); }
  void MainTestDrive() { Select(2); }
  void MainTitleButton() { Select(-1); }

  void Started() override { MainTitleButton(); }

 private:
  engine::WiredList<engine::Image> tabs{this, "hubTabs"};  // The first child of each is its icon.

  void Select(int tab);
};

}  // namespace game
