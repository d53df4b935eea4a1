#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The builder's tabs, one for each section. The tab of the open page leads back to the whole car.
class CreateCarTabMenu : public engine::Behaviour {
 public:
  inline static engine::Ref<CreateCarTabMenu> inst;

  void Main(int section);
  void MainTitleButton();

  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::WiredList<engine::Image> tabs{this, "tabs"};
};

}  // namespace game
