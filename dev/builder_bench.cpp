/*
 * Adds rows to the CreateCar scene whose buttons step two build values and two multipliers. Each
 * step changes shared static state and then has the builder or the car brought up to date, while
 * Frame rewrites the labels from that state, so the steps never touch the text.
 */
#include "dev/builder_bench.h"

#include <algorithm>

#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "game/builder/create_car.h"
#include "game/car/car_set_up.h"
#include "game/garage/upgrades.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(BuilderBench, PlusGearR, MinusGearR, PlusShift, MinusShift, PlusTorqueMultiplier,
          MinusTorqueMultiplier, PlusRpmMultiplier, MinusRpmMultiplier)

namespace {
void StepBuildValue(float& value, int by, float least, float most) {
  constexpr float kStep = 0.05f;
  GameSounds::EntrySound();
  // Rounding to hundredths keeps repeated steps from gathering float error: 3.10 plus one step
  // gives 315 / 100 = 3.15. Clamping comes last, so a limit of 3.12 would still hold.
  value = std::clamp(engine::RoundHalfEven((value + float(by) * kStep) * 100) / 100, least, most);
  CreateCar::inst->CheckLimitAndCost();
}
}  // namespace

void BuilderBench::AddToEveryBuilder() {
  engine::Scenes::OnLoaded(
      [](const std::string& scene) {
        if (scene != "CreateCar") return;
        auto lastRow = engine::FindNear(CreateCar::inst->object(), "METunePanel");
        engine::Templates::Create("UI/dev/BuilderBench", lastRow->Parent());
      },
      0);
}

void BuilderBench::StepGearR(int by) {
  StepBuildValue(CreateCar::gearRatio[0], by, CreateCar::minGearR, CreateCar::maxGearR);
}

void BuilderBench::StepShift(int by) {
  StepBuildValue(CreateCar::shiftTime, by, CreateCar::minShift, CreateCar::maxShift);
}

void BuilderBench::StepMultiplier(int& multiplier, int by) {
  // Multipliers stay within 1 to 3; a press beyond that returns before the car is set up again.
  if (multiplier + by < 1 || multiplier + by > 3) return;
  multiplier += by;
  CreateCar::Multipliers();
  CarSetUp::SetupCar({});
}

void BuilderBench::Frame() {
  const float figures[] = {CreateCar::gearRatio[0], CreateCar::shiftTime, float(torqueMultiplier),
                           float(rpmMultiplier)};
  // Labels pair with figures by position, so there may be at most four.
  for (size_t i = 0; i < values.size(); ++i) values[i]->text = GMS::ShortText(figures[i], 2);
}

}  // namespace game
