// Highlights changed values on the spec panel, for each screen that edits a car.
#include <algorithm>

#include "engine/core/log.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/builder/create_car.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/car/player_upgrades.h"
#include "game/car/wheel_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/garage/spec_animation_script.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/sub_selection_panel.h"
#include "game/race/instantiate_spoiler.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"

namespace game {
using engine::RoundHalfEven;

namespace {
enum { kSame, kEmphasised, kRaised, kLowered };
constexpr auto& kColors = ColorsAndSprites::specColors;

constexpr bool kEmphasise = true;
}  // namespace

engine::Color CarPanel::CreateCarTextColor(float currentValue, float installedValue, bool isDefaultYellow) {
  return kColors[currentValue > installedValue   ? kRaised
                 : currentValue < installedValue ? kLowered
                 : isDefaultYellow               ? kEmphasised
                                                 : kSame];
}

engine::Color CarPanel::ChangeColor(Line line, float value, float before, bool isDefaultYellow) {
  constexpr Line kLessIsBetter[] = {kShiftTime, kWeight, kFrontalArea, kDrag, kLift};
  if (std::ranges::count(kLessIsBetter, line)) std::swap(value, before);
  return CreateCarTextColor(value, before, isDefaultYellow);
}

engine::Color CarPanel::PressureColor(Line line, float pressure, float before, bool isDefaultYellow) {
  if (line == kNitroCapacity) std::swap(pressure, before);
  return ChangeColor(line, pressure, before, isDefaultYellow);
}

bool CarPanel::CanDisplayNewPotential() {
  auto& isChanging = GarageStage::isChanging;
  return isChanging[CarPart::kEngine] || isChanging[CarPart::kTransmission] || isChanging[CarPart::kChassis];
}

float CarPanel::InstalledPotential() {
  return GMS::garage || GMS::createCar ? lastPotential : GMS::potential;
}

void CarPanel::RateInstalledKits() {
  if (GMS::carSelected < 1) return;
  float stage = CarUpgrades::Of(GMS::carSelected).StageForPotential();
  lastPotential = PotentialRun::CheckPotential(GMS::carSelected, stage);
  lastPotentialChecked = true;
}

// ---------------------------------------------------------------- garage: other kits, another tune

void CarPanel::UpgradesDisplay() {
  auto& garage = GarageStage::inst;
  auto& was = SaveTuneRegularCar::inst;
  auto& car = CarControleScript::carScript;
  if (!GMS::garage || !garage || !was || !car) return;

  auto kit = [&](CarPart::Number part, bool emphasise = false) {
    return GarageTextColor(garage->currentUpgrade[part], GarageStage::upgradeInstalled[part], emphasise);
  };
  if (!CanDisplayNewPotential())
    Value(kPotential).color = kColors[kSame];
  else if (lastPotentialChecked)
    Value(kPotential).color =
        ChangeColor(kPotential, RoundHalfEven(GMS::potential), RoundHalfEven(lastPotential));
  for (auto line : {kPower, kTorque, kMaxRpm}) Value(line).color = kit(CarPart::kEngine);
  Value(kEfficiency).color = kit(CarPart::kTransmission);
  Value(kWeight).color = kit(CarPart::kChassis);
  Extra(kGrip).color = kit(CarPart::kTires, true);
  Value(kNitroCapacity).color = kit(CarPart::kNitro);
  Value(kNitroPower).color =
      kit(GarageStage::isChanging[CarPart::kNitro] ? CarPart::kNitro : CarPart::kEngine);

  const struct {
    CarPart::Number part;
    Line line;
  } tunes[] = {{CarPart::kEngine, kRevLimiter},
               {CarPart::kTransmission, kFinalDrive},
               {CarPart::kChassis, kDrag},
               {CarPart::kNitro, kNitroPressure}};
  for (auto [part, line] : tunes)
    if (GarageStage::canTune[part])
      Value(line).color = ChangeColor(line, garage->currentTune[part], was->startTune[part]);
  bool isOther = garage->currentTune[CarPart::kTires] != was->startTune[CarPart::kTires];
  Value(kDriveType).color = kColors[isOther ? kRaised : kSame];

  for (auto line : {kNitroPower, kNitroCapacity})
    Extra(line).color = PressureColor(line, garage->currentTune[CarPart::kNitro],
                                      was->startTune[CarPart::kNitro], kEmphasise);
  for (int n = 1; n <= car->topGear; ++n) {
    auto line = Line(kGear1 + n - 1);
    Extra(line).color = ChangeColor(line, newMaxSpeed[n], lastMaxSpeed[n], kEmphasise);
  }

  CountNumberOfActiveUpgrade();
  engine::Log::Info("spec display has been upgraded");
}

// ---------------------------------------------------------------- builder: current and paid build

void CarPanel::CreateCarUpgradesDisplay() {
  using Now = CreateCar;
  auto& was = CreateCar::installed;
  if (!GMS::createCar || !SaveTune::inst || !CarControleScript::carScript) return;
  auto& car = *CarControleScript::carScript;

  const struct {
    Line line;
    float value, before;
  } values[] = {{kMaxRpm, Now::engineMaxRpm, was[Build::kMaxRpm]},
                // 10 lb.ft of peak torque count as much as 100 rpm of peak position.
                {kTorque,
                 (Now::indicatedTorque - was[Build::kPeakTorque]) / 10 +
                     (Now::maxTorqueRpm - was[Build::kTorqueRpm]) / 100,
                 0},
                {kEfficiency, Now::mechanicalEffiency, was[Build::kEfficiency]},
                {kFinalDrive, Now::finalDrive, was[Build::kFinalDrive]},
                {kWeight, Now::carMass, was[Build::kMass]},
                {kDrag, Now::dragCoefficient, was[Build::kDrag]},
                {kFrontalArea, RoundHalfEven(car.frontalArea * 100), RoundHalfEven(lastFrontalArea * 100)},
                {kTireSize, car.tireDiameter, lastTireDiameter},
                {kNitroPower, car.torqueIncreaseFromNitro, lastNitroPower},
                {kNitroPressure, Now::nitroPressure, was[Build::kNitroPressure]},
                {kNitroCapacity, Now::nitroCapacity, was[Build::kNitroCapacity]}};
  for (auto& [line, value, before] : values) Value(line).color = ChangeColor(line, value, before);

  auto compare = [&](bool isKnown, Line line, float value, float before) {
    Value(line).color =
        isKnown ? ChangeColor(line, RoundHalfEven(value), RoundHalfEven(before)) : kColors[kSame];
  };
  compare(lastPotentialChecked, kPotential, GMS::potential, lastPotential);
  compare(lastPowerChecked, kPower, car.maxHp, lastPower);
  if (car.launchLimiter) compare(true, kRevLimiter, Now::launchRpmLimiter, was[Build::kLaunchRpm]);
  bool isOther = int(was[Build::kDriveType]) != Now::driveWheelType;
  Value(kDriveType).color = kColors[isOther ? kRaised : kSame];

  for (int n = 1; n <= 6; ++n) {
    auto line = Line(kGear1 + n - 1);
    if (n <= car.topGear) {
      Value(line).color = ChangeColor(line, Now::gearRatio[n + 1], was[Build::kGear1 + n - 1]);
      Extra(line).color = ChangeColor(line, car.maxSpeedInGear[n], lastMaxSpeed[n], kEmphasise);
    } else {
      Value(line).color = kColors[n <= lastTopGear ? kLowered : kSame];
      Extra(line).color = kColors[kEmphasised];
    }
  }
  Extra(kWeight).color = ChangeColor(kWeight, car.tireDiameter, lastTireDiameter, kEmphasise);
  Extra(kGrip).color = ChangeColor(kGrip, Now::tireGrip, was[Build::kGrip], kEmphasise);
  for (auto line : {kNitroPower, kNitroCapacity})
    Extra(line).color = PressureColor(line, Now::nitroPressure, was[Build::kNitroPressure], kEmphasise);
  CountNumberOfActiveUpgrade();
}

// ---------------------------------------------------------------- body shop: previewed and fitted

void CarPanel::BodyshopSpecifications() {
  if (!CarControleScript::carScript) return;
  auto& car = *CarControleScript::carScript;
  auto& look = BodyShop::shown;
  auto fixed = [](float value) { return GMS::ShortText(value, 2); };
  auto decal = [&](PaintJob::Layer layer) { return look.decals[layer].logoNumber; };

  ShowBonuses(
      Bonus::CarPaintMoneyBonus(look.carPaintLogoNumber),
      Bonus::TotalXPBonus(decal(PaintJob::kComplete), decal(PaintJob::kHood), decal(PaintJob::kSide)));
  Value(kGrip).text = fixed(WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(look.wheelNumber)));
  ShowWeightDistribution(car);
  Value(kLift).text = fixed(car.carLiftCoefficient);

  float lift = 0, mass = WheelScript::BaseWheelWeight(look.wheelNumber) * WheelScript::wheelMassRatio * 4;
  if (look.spoilerNumber >= 1) {
    lift = InstantiateSpoiler::SpoilerLiftCoefficient(look.spoilerNumber);
    mass += InstantiateSpoiler::SpoilerBaseWeight(look.spoilerNumber) * (look.spoilerScaleValue + 1);
  }
  Extra(kLift).text = look.spoilerNumber < 1 ? "" : (lift > 0 ? "(+" : "(") + fixed(lift) + ")";
  Extra(kWeight).text = "(+" + GMS::ShortText(mass * GMS::weightConversion) + ")";
  BodyshopUpgradesDisplay();
}

void CarPanel::BodyshopUpgradesDisplay() {
  if (!GMS::bodyShop || !CarControleScript::carScript) return;
  auto& car = *CarControleScript::carScript;
  const CarLook &look = BodyShop::shown, &had = CarLogos::Of(GMS::carSelected);

  auto experience = [](const CarLook& l) {
    return float(Bonus::TotalXPBonus(l.decals[PaintJob::kComplete].logoNumber,
                                     l.decals[PaintJob::kHood].logoNumber,
                                     l.decals[PaintJob::kSide].logoNumber));
  };
  auto grip = [](const CarLook& l) {
    return WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(l.wheelNumber));
  };
  auto lift = [](const CarLook& l) {
    return l.spoilerNumber < 1 ? 0 : InstantiateSpoiler::SpoilerLiftCoefficient(l.spoilerNumber);
  };
  auto mass = [](const CarLook& l) {
    float spoiler = l.spoilerNumber < 1 ? 0 : InstantiateSpoiler::SpoilerBaseWeight(l.spoilerNumber);
    return RoundHalfEven(WheelScript::BaseWheelWeight(l.wheelNumber) + spoiler * (l.spoilerScaleValue + 1));
  };
  Value(kMoneyBonus).color =
      ChangeColor(kMoneyBonus, float(Bonus::CarPaintMoneyBonus(look.carPaintLogoNumber)),
                  float(Bonus::CarPaintMoneyBonus(had.carPaintLogoNumber)));
  Value(kXpBonus).color = ChangeColor(kXpBonus, experience(look), experience(had));
  Value(kGrip).color = ChangeColor(kGrip, grip(look), grip(had));
  Value(kLift).color = ChangeColor(kLift, PlayerUpgrades::CarLiftCoefficient(look.chassisNumber),
                                   PlayerUpgrades::CarLiftCoefficient(had.chassisNumber));
  Extra(kLift).color = ChangeColor(kLift, lift(look), lift(had), kEmphasise);
  Extra(kWeight).color = ChangeColor(kWeight, mass(look), mass(had), kEmphasise);

  // More weight on the driven wheels counts as an improvement.
  float front = RoundHalfEven(car.weightOnFrontRatio), rear = RoundHalfEven(car.weightOnRearRatio);
  float frontBefore = RoundHalfEven(BodyShop::weightOnFrontInstalledRatio),
        rearBefore = RoundHalfEven(BodyShop::weightOnRearInstalledRatio);
  bool isFrontDriven = car.driveWheelType != 0, isRearDriven = car.driveWheelType != 1;
  auto axle = [](bool isDriven, float share, float before) {
    return isDriven ? CreateCarTextColor(share, before, false) : CreateCarTextColor(before, share, false);
  };
  Extra(kWeightDistribution).color = axle(isRearDriven, rear, rearBefore);
  Value(kWeightDistribution).color = axle(isFrontDriven, front, frontBefore);
  CountNumberOfActiveUpgrade();
}

// ---------------------------------------------------------------- counting changes

void CarPanel::CountNumberOfActiveUpgrade() {
  auto isChanged = [](const engine::Text& text) {
    return text.color == kColors[kRaised] || text.color == kColors[kLowered];
  };
  for (auto& line : lines)
    for (auto* text : {line.value.Get(), line.extra.Get()})
      if (auto pulse = text ? text->object().Get<SpecAnimationScript>() : nullptr)
        pulse->SetEnabled(isChanged(*text));

  auto values = {kPotential,          kPower,         kTorque,     kMaxRpm,   kRevLimiter,
                 kEfficiency,         kFinalDrive,    kWeight,     kDrag,     kFrontalArea,
                 kWeightDistribution, kGrip,          kDriveType,  kTireSize, kNitroPower,
                 kNitroCapacity,      kNitroPressure, kMoneyBonus, kXpBonus};
  auto extras = {kWeight, kLift, kWeightDistribution, kGrip};
  numberOfTextPlaying = int(std::ranges::count_if(values, [&](Line line) { return isChanged(Value(line)); }) +
                            std::ranges::count_if(extras, [&](Line line) { return isChanged(Extra(line)); }));
  if (auto menu = SubSelectionPanel::inst) menu->RefreshNotificationCount(numberOfTextPlaying);
}

}  // namespace game
