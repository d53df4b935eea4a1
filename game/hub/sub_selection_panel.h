#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The menu at the left of the car screens: five tabs, each with a panel that is made when it is first asked
// for. It opens and closes by CarPanel::showTabMenu.
class SubSelectionPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<SubSelectionPanel> inst;
  enum Tab { kSpecifications, kLeaderboards, kSettings, kRedeemMedal, kObjectifs, kTabs };

  int chosenTab = kSpecifications, specNotificationCount = 0, objectifNotificationCount = 0;

  void ShowTab(int tab);
  void InstantiateCarPanelForTheFirstTime();  // Other panels need it before its tab is opened.
  void RefreshNotificationCount(int count);   // Sets the badge of the specifications.
  void RefreshObjectifNotification();

  void Created() override;
  void Started() override;
  void Refreshed() override;
  void Frame() override;
  void Disabled() override;

 private:
  engine::Wired<engine::Object> column{this, "SubSelectionColumn"}, panelParent{this, "SubSelectionPlace"};
  engine::WiredList<engine::Image> tabs{this, "SubSelectionTabs"};
  engine::Wired<engine::Button> opener{this, "SpecsMainPanel"};
  engine::Wired<engine::Image> openerIcon{this, "SpecsMainPanelIcon"};
  engine::Wired<engine::Text> mainNotificationText{this, "mainNotificationText"},
      specNotificationText{this, "specNotificationText"},
      redeemMedalNotificationText{this, "redeemMedalNotificationText"},
      objectifNotificationText{this, "objectifNotificationText"};

  std::array<engine::Ref<engine::Object>, kTabs> panels;

  void Choose(int tab);
  void RefreshTotal();
};

}  // namespace game
