#include "game/career/attack_panels.h"

#include <algorithm>
#include <utility>

#include "engine/core/random.h"
#include "game/bodyshop/car_style.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/career/map_event.h"
#include "game/career/rewards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(GhostAttackPanel, GoRace, Close)
BEHAVIOUR(CosmeticAttackPanel, GoRace, Close)
BEHAVIOUR(TuneAttackPanel, GoRace, Close)
BEHAVIOUR(ManualAttackPanel, GoRace, Close)

using engine::Random, engine::RoundHalfEven;
namespace {
// One of the conditions of an attack. Those that the car meets are ticked off.
struct Condition {
  bool isMet;
  std::string text;
};

MenuTemplatePanel::Requirement All(const char* label, std::initializer_list<Condition> conditions) {
  MenuTemplatePanel::Requirement all{true, label};
  for (auto& condition : conditions) {
    all.isMet &= condition.isMet;
    all.value +=
        (all.value.empty() ? "" : "   ") + condition.text + (condition.isMet ? " <sprite=check>" : "");
  }
  return all;
}

std::string Whole(float value) { return GMS::GroupedText(value); }
}  // namespace

// ---------------------------------------------------------------- ghost

void GhostAttackPanel::Draw() { randomReward = Reward::Draw(Reward::kMechanicTune, Reward::kGold); }

// ---------------------------------------------------------------- look

void CosmeticAttackPanel::RandomizeCosmeticRequirements() {
  carPaintReqNumber = Random::Range(1, GMS::numberOfCarPaintDecals + 1);
  wheelReqNumber = Random::Range(1, GMS::numberOfWheels + 1);
  spoilerReqNumber = Random::Range(1, GMS::numberOfSpoilers + 1);
}

MenuTemplatePanel::Requirement CosmeticAttackPanel::Required() {
  auto condition = [](const char* key, int wanted, int worn) {
    return Condition{wanted == worn, Tr(key, {std::to_string(wanted)})};
  };
  auto& look = CarStyle::look;
  auto all = All("CosmeticRequirementTitleText",
                 {condition("PaintNumber", carPaintReqNumber, look.carPaintLogoNumber),
                  condition("WheelsNumber", wheelReqNumber, look.wheelNumber),
                  condition("SpoilerNumber", spoilerReqNumber, look.spoilerNumber)});
  GMS::canRaceInCosmeticAttack = all.isMet;
  return all;
}

void CosmeticAttackPanel::DrawFirstRequirements() {
  static bool onlyOnce = false;
  if (!std::exchange(onlyOnce, true)) RandomizeCosmeticRequirements();
}

// ---------------------------------------------------------------- tuning

void TuneAttackPanel::RandomizeTuneRequirements() {
  engineReqNumber = Random::Range(200.f, 200.f + 100.f * float(std::min(GMS::stage, GMS::maxStage)));
  chassisReqNumber = float(Random::Range(int(CreateCar::minWeight) + 50, int(CreateCar::maxWeight) - 200));
  wheelReqNumber = Random::Range(0.1f, 1.f);
}

MenuTemplatePanel::Requirement TuneAttackPanel::Required() {
  auto& car = *CarControleScript::carScript;
  float power = RoundHalfEven(engineReqNumber);
  auto all =
      All("TuneRequirementTitleText",
          {{GMS::carHp <= power, "≤ " + Whole(power * GMS::powerConversion) + " " + GMS::powerText},
           {car.carMass >= chassisReqNumber,
            "≥ " + Whole(chassisReqNumber * GMS::weightConversion) + " " + GMS::weightText},
           {car.extraTireGrip <= wheelReqNumber, Tr("Grip") + " ≤ " + GMS::DecimalText(wheelReqNumber, 1)}});
  GMS::canRaceInTuneAttack = all.isMet;
  return all;
}

void TuneAttackPanel::Created() {
  static bool onlyOnce = false;
  if (!std::exchange(onlyOnce, true)) RandomizeTuneRequirements();
}

// ---------------------------------------------------------------- gearbox

MenuTemplatePanel::Requirement ManualAttackPanel::Required() {
  if (GMS::oilLife < GMS::oilCost) return {false, "OilLife", Whole(GMS::oilLife) + " %"};
  return {GMS::manualTransmission, "Transmission", Tr("ManualTransmission")};
}

void ManualAttackPanel::Progress() {
  progressText->text =
      Whole(RoundHalfEven(Event().Progress(GMS::currentStage) * 100)) + " % " + Tr("Complete");
  medalPanel->text = "+ " + Reward{Reward::kGold, 1}.NamedText();
  medalPanel->object().SetActive(GMS::raceForMedal);
}
}  // namespace game
