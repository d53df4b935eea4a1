#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// What the units of the game mean.
class LegendPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<LegendPanel> inst;
  void CloseLegend();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::ScrollView> scrollRect{this, "legendRows"};
};

}  // namespace game
