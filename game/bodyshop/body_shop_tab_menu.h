#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The body shop's tabs. Each has a badge that counts its newly unlocked items.
class BodyShopTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<BodyShopTabMenu> inst;
  void Main(int section);  // Opens the tab, or closes it if it is open.
  void MainTitleButton();  // Closes all tabs.

  void Created() override { inst = this; }
  void Started() override { MainTitleButton(); }
  void Frame() override;

 private:
  engine::WiredList<engine::Image> tabs{this, "bodyShopTabs"};
  engine::WiredList<engine::Text> notifications{this, "bodyShopNotification"};
};

}  // namespace game
