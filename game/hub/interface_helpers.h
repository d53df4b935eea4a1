#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/effect_manager.h"

// Small things that the panels of several screens have.
namespace game {
// Lets the entrance effects of a screen's panels play once the screen is ready; each then waits until its
// panel is to be seen.
class UI_PanelControlScript : public engine::Behaviour {
 public:
  inline static bool canStartEffect = false;
  engine::WiredList<EffectManager> panelEffectArray{this, "panelEffectArray", false};
  void Frame() override;
  void Disabled() override { canStartEffect = false; }
};

// A band of light that runs over a button now and then; the button has shine="true".
class UI_ButtonControlScript : public engine::Behaviour {
 public:
  engine::Setting<float> waitTime{this, "waitTime", 2.f}, speed{this, "speed", 3.6f};
  engine::Setting<bool> rightSide{this, "rightSide"};  // from there to the left
  void Frame() override;

 private:
  float time = 0;  // since the last one began
};

// The ways to the body shop, the garage and the test drive, with badges of what is new there.
class MainMenuTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<MainMenuTabMenu> inst;
  // Each with its icon as first child.
  engine::Wired<engine::Image> bodyshopTabPanel{this, "bodyshopTabPanel"},
      garageTabPanel{this, "garageTabPanel"}, testDriveTabPanel{this, "testDriveTabPanel"};
  engine::Wired<engine::Text> bodyshopNotificationValueText{this, "bodyshopNotificationValueText"},
      garageNotificationValueText{this, "garageNotificationValueText"};

  void MainBodyShop() { Select(bodyshopTabPanel.Get()); }
  void MainGarage() { Select(garageTabPanel.Get()); }
  void MainTestDrive() { Select(testDriveTabPanel.Get()); }
  void MainTitleButton() { Select(nullptr); }
  void RefreshBodyShopNotification();
  void RefreshGarageNotification();

  void Created() override { inst = this; }
  void Started() override { MainTitleButton(); }

 private:
  void Select(const engine::Image* tab);
};
}  // namespace game
