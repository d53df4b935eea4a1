#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The garage's tabs, one for each part. The tab of the open part leads back to the whole car.
class GarageTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<GarageTabMenu> inst;

  void Main(int part);
  void MainTitleButton();
  void RefreshNotification(int part);  // Shows how many more stages the player can afford.

  int Order() const override { return 50; }  // It starts after the orbit camera, which it aims.
  void Created() override { inst = this; }
  void Started() override { MainTitleButton(); }

 private:
  engine::WiredList<engine::Image> tabs{this, "partTabs"};
  engine::WiredList<engine::Text> notifications{this, "partNotification"};
  void ReArrangePanelOrder(int part);  // Highlights that tab.
};

}  // namespace game
