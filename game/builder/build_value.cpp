#include "game/builder/build_value.h"

#include <algorithm>
#include <cmath>

#include "game/garage/tune_warning_panel.h"
#include "game/garage/upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {

namespace {
using C = CreateCar;
constexpr float kHundred = 100;
const std::string kPercentSign = "%", kMillimetre = "mm";
constexpr BuildUnit kNone, kMillimetres{&GMS::distance3Conversion, &GMS::distance3Text, "", 3},
    kMetres{&GMS::distance2Conversion, &GMS::distance2Text, "", 3},
    kWeight{&GMS::weightConversion, &GMS::weightText}, kTorque{&GMS::torqueConversion, &GMS::torqueText},
    kShare{&kHundred, &kPercentSign, "", 0}, kPercent{nullptr, &kPercentSign},
    kRatio{nullptr, nullptr, "Ratio"}, kInch{nullptr, nullptr, "Inch"}, kMu{nullptr, nullptr, "Mu"},
    kMm{nullptr, &kMillimetre};
constexpr const float *kMostTorque = &C::currentMaximumGraphTorque, *kMostRpm = &C::currentMaximumGraphRpm;
constexpr bool kLess = true;
using enum TuneWarningPanel::Warning;

// clang-format off
// Name, section, field, limits, step, decimals, title, unit, price, default per stage, open from stage.
const std::vector<BuildValue> kAll{
    {"Bore", C::kEngine, C::bore, {50}, {200}, 1, 0, "Bore", kMillimetres, {100}},
    {"Stroke", C::kEngine, C::stroke, {50}, {200}, 1, 0, "Stroke", kMillimetres, {100}},
    {"Cylinders", C::kEngine, C::numberCylinders, {4}, {16}, 1, 0, "Cylinders", kNone, {100}},
    {"Compression", C::kEngine, C::compressionRatio, {6}, {15}, 0.1f, 1, "Compression", kRatio, {100}},

    {"LaunchRpm", C::kDyno, C::launchRpmLimiter, {&C::idle}, {kMostRpm}, 100, 0, "LaunchRpm", kNone, {5, 0}, 0, 6},
    {"Point1", C::kDyno, C::startTorque, {5}, {{&C::indicatedTorque, 0, kStartIsPeak}}, 5, 0, "StartTorque", kTorque, {80, 800}},
    {"Point21", C::kDyno, C::indicatedTorque, {100, {&C::startTorque, 0, kPeakIsStart}, {&C::finishTorque, 0, kPeakIsEnd}}, {kMostTorque}, 5, 0, "MaxTorque", kTorque, {200, 2000}},
    {"Point22", C::kDyno, C::maxTorqueRpm, {2000}, {{&C::engineMaxRpm, -1000, kTooNarrow}}, 100, 0, "TorqueRpm", kNone, {4, 800}},
    {"Point31", C::kDyno, C::finishTorque, {5}, {{&C::indicatedTorque, 0, kEndIsPeak}}, 5, 0, "EndTorque", kTorque, {150, 1500}},
    {"Point32", C::kDyno, C::engineMaxRpm, {{&C::maxTorqueRpm, 1000, kTooNarrow}}, {kMostRpm}, 100, 0, "MaxRpm", kNone, {10, 2000}},

    {"Gear1", C::kTransmission, C::gearRatio[2], {1}, {C::maxGear}, 0.05f, 2, "Gear1", kRatio, {5000}},
    {"Gear2", C::kTransmission, C::gearRatio[3], {{nullptr, 0.1f, kNoMoreGear}}, {C::maxGear}, 0.05f, 2, "Gear2", kRatio, {5000}},
    {"Gear3", C::kTransmission, C::gearRatio[4], {{nullptr, 0.1f, kNoMoreGear}}, {C::maxGear}, 0.05f, 2, "Gear3", kRatio, {5000}},
    {"Gear4", C::kTransmission, C::gearRatio[5], {{nullptr, 0.1f, kNoMoreGear}}, {C::maxGear}, 0.05f, 2, "Gear4", kRatio, {5000}},
    {"Gear5", C::kTransmission, C::gearRatio[6], {{nullptr, 0.1f, kNoMoreGear}}, {C::maxGear}, 0.05f, 2, "Gear5", kRatio, {5000}},
    {"Gear6", C::kTransmission, C::gearRatio[7], {{nullptr, 0.1f, kNoMoreGear}}, {C::maxGear}, 0.05f, 2, "Gear6", kNone, {5000}},
    {"FinalDrive", C::kTransmission, C::finalDrive, {C::minDrive}, {C::maxDrive}, 0.05f, 2, "FinalDrive", kRatio, {5000}, 0, 2},
    {"ME", C::kTransmission, C::mechanicalEffiency, {0.65f}, {&C::maxME}, 0.01f, 2, "Effiency", kShare, {750000, 15000}, 0.01f},

    {"CarHeight", C::kChassis, C::carHeight, {C::minHeight}, {C::maxHeight}, 0.1f, 3, "Height", kMetres, {25000, 5000, kLess}},
    {"CarWidth", C::kChassis, C::carWidth, {C::minWidth}, {C::maxWidth}, 0.1f, 3, "Width", kMetres, {25000, 5000, kLess}},
    {"CarWeight", C::kChassis, C::carMass, {&C::minWeight}, {C::maxWeight}, 10, 0, "Weight", kWeight, {500, 10000, kLess}, -10.4f},
    {"Drag", C::kChassis, C::dragCoefficient, {C::minDrag}, {C::maxDrag}, 0.01f, 2, "DragCoefficient", kNone, {250000, 5000, kLess}, -0.01f, 4},

    {"DriveWheelType", C::kWheels, C::driveWheelType, {0.f}, {2}, 0, 0, "DriveType", kNone, {10000}, 0, 5},
    {"TireWidth", C::kWheels, C::tireWidth, {145}, {360}, 5, 0, "Width", kMm, {100}},
    {"TireHeight", C::kWheels, C::tireHeight, {20}, {100}, 5, 0, "Height", kPercent, {100}},
    {"Mag", C::kWheels, C::magSize, {C::minMag}, {C::maxMag}, 1, 0, "RimSize", kInch, {100}},
    {"Grip", C::kWheels, C::tireGrip, {0.f}, {&C::maxGrip}, 0.05f, 2, "GripBonus", kMu, {70000, 7000}, 0.1f},

    {"NitroPower", C::kNitro, C::nitroPower, {C::minNitroPower}, {&C::maxNitroPower}, 4, 0, "Torque", kPercent, {3750, 15000}, 4},
    {"NitroPressure", C::kNitro, C::nitroPressure, {C::minNitroPressure}, {C::maxNitroPressure}, 0.1f, 1, "Pressure", kRatio, {1000}, 0, 3},
    {"NitroCapacity", C::kNitro, C::nitroCapacity, {C::minNitroCapacity}, {&C::maxNitroCapacity}, 0.5f, 1, "Capacity", kWeight, {20000 / 1.2f, 20000}, 0.6f},
};
// clang-format on

}  // namespace

const std::vector<BuildValue>& BuildValue::All() { return kAll; }

float BuildValue::Least() const {
  float all = least[0].Now();
  for (auto& limit : least) all = std::max(all, limit.Now());
  return all;
}

float BuildValue::Most() const { return most[0].Now(); }

const BuildLimit* BuildValue::Limit(float& value) const {
  const BuildLimit* passed = nullptr;
  for (auto& limit : least)
    if (value < limit.Now()) value = limit.Now(), passed = &limit;
  for (auto& limit : most)
    if (value > limit.Now()) value = limit.Now(), passed = &limit;
  return passed;
}

float BuildValue::Rounded(float value) const {
  double power = std::pow(10., decimals);
  return float(std::nearbyint(double(value) * power) / power);
}

// The default torque matches a car fully upgraded for the career stage. The default rpm values grow
// with the stage number.
float BuildValue::Default() const {
  auto more = [](float value, float percent) { return value + GMS::PercentageToValue(percent, value); };
  if (section != C::kDyno) return Rounded(first + perStage * float(GMS::stage - 1));
  if (unit.factor) {
    float percent = Upgrades::UpgradeIndicatedTorque(1) * float(GMS::maxCarStage * (GMS::stage - 1) + 1);
    return Rounded(more(more(first, percent), percent));
  }
  auto& rpm = this == &Of(Build::kLaunchRpm) ? Of(Build::kTorqueRpm) : *this;
  return Rounded(more(rpm.first, Upgrades::UpgradeMaxTorqueRpm(1) * float(GMS::stage)));
}

bool BuildValue::IsLocked() const { return GMS::stage < opensAt; }

bool BuildValue::TakesDefault() const {
  return !IsLocked() || (this != &Of(Build::kLaunchRpm) && this != &Of(Build::kDrag));
}

float BuildValue::BarStart() const {
  auto number = this - kAll.data();
  if (number == Build::kStartTorque || number == Build::kEndTorque) return 10;
  if (number == Build::kPeakTorque) return C::startTorque;
  return number > Build::kGear1 && number <= Build::kGear6 ? 0 : Least();
}

// ---------------------------------------------------------------- texts

std::string BuildValue::Title() const {
  std::string text = unit.text ? *unit.text : *unit.key ? Tr(unit.key) : "";
  return Tr(title) + (text.empty() ? "" : GMS::SpecUnitString(" " + text));
}

std::string BuildValue::Text(float value, bool isGrouped) const {
  if (step == 0) return GMS::DriveWheelString(int(value));
  int shown = unit.decimals < 0 ? decimals : unit.decimals;
  if (unit.factor) value *= *unit.factor;
  return shown == 0 && isGrouped ? GMS::GroupedText(value) : GMS::ShortText(value, shown);
}

std::string BuildValue::Difference(float from, float to) const {
  return step == 0 ? "" : (to > from ? "+" : "-") + Text(std::abs(to - from));
}

}  // namespace game
