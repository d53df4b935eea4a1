#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/records/car_upgrades.h"

namespace game {

// How far the car on show is upgraded, part by part, and what its livery earns in races.
class CarProgressPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<CarProgressPanel> inst;
  inline static const OfCarInPlay<&CarUpgrades::unlock> canTune;

  void CurrentStages();

  void Created() override { inst = this; }
  void Started() override { Run(CurrentStagesStart()); }

 private:
  using Images = engine::WiredList<engine::Image>;
  void FillAmount();
  engine::Sequence CurrentStagesStart();

  engine::WiredList<engine::Text> stageTexts{this, "partStage"};
  Images backgrounds{this, "partBckg"}, bought{this, "partBought"}, installed{this, "partInstalled"},
      icons{this, "partIcon"};
  engine::Wired<engine::Object> subPanel{this, "PartStages"};
  engine::Wired<engine::Text> xpBonusText{this, "xpBonusText"}, moneyBonusText{this, "moneyBonusText"};
};

}  // namespace game
