#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The body shop's tabs, each with a badge of what is new there. The tab of the open page closes it.
class BodyShopTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<BodyShopTabMenu> inst;
  void Main(int section);
  void Touch(int section);  // for keys: nothing happens where a finger couldn't reach the tab

  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::WiredList<engine::Image> tabs{this, "bodyShopTabs"};
  engine::WiredList<engine::Text> notifications{this, "bodyShopNotification"};
};

}  // namespace game
