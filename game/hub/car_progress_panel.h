#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/car/part.h"

namespace game {

// How far the car on show is upgraded, part by part, and what its livery earns in races.
class CarProgressPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<CarProgressPanel> inst;
  inline static std::array<bool, CarPart::kCount> canTune{};  // For the car that was set up last.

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
