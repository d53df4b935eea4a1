#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The chief mechanic offers to set up lights and clock.
class TestRunPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TestRunPanel> inst;
  engine::Setting<int> testRunCost{this, "testRunCost", 1};  // tokens

  void CloseTestRun();
  void BuyTokenTestRun();
  void InAppTestRun();

  void Created() override { inst = this; }
  void Started() override;

 private:
  engine::Wired<engine::Text> nameText{this, "nameText"}, tokenCostText{this, "tokenCostText"};
};

}  // namespace game
