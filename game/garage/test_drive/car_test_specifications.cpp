#include "game/garage/test_drive/car_test_specifications.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/core/strings.h"
#include "game/car/car_controle_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
using engine::DecimalsAtMost;
BEHAVIOUR(CarTestSpecifications)

namespace {
using Car = const Drivetrain;
constexpr float kLitre = 1e-6f, kInchesPerMm = 0.0393701f;  // from mm3; from mm
constexpr float kKwPerKg = 1.64399f;                        // in a hp/lb

std::string Whole(float value) { return GMS::CurrencyFormat(int(engine::RoundHalfEven(value))); }
std::string Plain(float value) { return std::to_string(int(engine::RoundHalfEven(value))); }

// These return mm2 and mm3.
float PistonArea(Car& car) { return engine::kPi * car.bore * car.bore / 4 * float(car.numberCylinders); }
float Displacement(Car& car) { return PistonArea(car) * car.stroke; }
float Volume(float mm3) { return mm3 * (GMS::kph ? kLitre : kInchesPerMm * kInchesPerMm * kInchesPerMm); }
}  // namespace

struct CarTestSpecifications::Row {
  const char* name;  // Its texts are called NAMEText and NAMEValue.
  const char* key;
  std::string (*unit)();
  float (*figure)(Car&);  // The text is rewritten when this changes.
  std::string (*text)(Car&);
  enum { kFree, kInGear, kWithNextGear } needs = kFree;  // Otherwise the row shows "--".
  int decimals = 0;                                      // The precision of the change test.
};

// clang-format off
const std::vector<CarTestSpecifications::Row>& CarTestSpecifications::Rows() {
  static constexpr auto none = [] { return std::string(); };
  static constexpr auto ratio = [] { return Tr("Ratio"); };
#define FIGURE(figure) [](Car& c) -> float { return figure; }
#define TEXT(text) [](Car& c) -> std::string { return text; }
#define UNIT(unit) [] { return std::string(unit); }
  static const std::vector<Row> rows{
      {"power", "Power", UNIT(GMS::powerText), FIGURE(c.currentHp), TEXT(Whole(c.currentHp * GMS::powerConversion))},
      {"torque", "Torque", UNIT(GMS::torqueText), FIGURE(c.currentTorque), TEXT(Whole(c.currentTorque * GMS::torqueConversion))},
      {"airConsumption", "AirConsumption", UNIT(GMS::volume2Text + "/s"), FIGURE(c.rpm / 10), TEXT(Whole(Volume(Displacement(c)) * c.rpm / 120 * c.VE))},
      {"pistonSpeed", "PistonSpeed", UNIT(GMS::speed2Text), FIGURE(c.stroke * c.rpm / 30000), TEXT(Plain(c.stroke * c.rpm / 30000 * GMS::speed2Conversion))},
      {"displacement", "Displacement", UNIT(GMS::volume2Text), FIGURE(0), TEXT(DecimalsAtMost(Volume(Displacement(c)), 1))},
      {"compression", "CombustionVolume", UNIT(GMS::volume2Text), FIGURE(0), TEXT(DecimalsAtMost(Volume(Displacement(c)) / (c.compressionRatio - 1), 2))},
      {"boreToStroke", "BoreToStroke", ratio, FIGURE(0), TEXT(DecimalsAtMost(c.bore / c.stroke, 2))},
      {"pistonSurface", "PistonSurfaceSmallerText", UNIT(GMS::volume3Text), FIGURE(0), TEXT(Whole(PistonArea(c) * (GMS::kph ? 1 : kInchesPerMm * kInchesPerMm)))},

      {"finalRatio", "FinalRatio", ratio, FIGURE(c.finalRatio), TEXT(DecimalsAtMost(c.finalRatio, 2)), Row::kInGear, 2},
      {"maxSpeed", "MaxSpeed", UNIT(GMS::speedText), FIGURE(c.maxSpeed), TEXT(Plain(c.maxSpeed * GMS::speedConversion))},
      {"driveWheelTorque", "DriveWheelTorque", UNIT(GMS::torqueText), FIGURE(c.driveWheelTorque), TEXT(Whole(c.driveWheelTorque * GMS::torque2Conversion)), Row::kInGear},
      {"driveWheelTorqueLost", "DriveWheelTorqueLost", UNIT(GMS::torqueText), FIGURE(c.driveWheelTorqueLost), TEXT(Whole(c.driveWheelTorqueLost * GMS::torque2Conversion)), Row::kInGear},
      {"bestShiftRpm", "BestShiftRpm", none, FIGURE(c.rpmBestShiftPoint), TEXT(Whole(c.rpmBestShiftPoint)), Row::kWithNextGear},
      {"nextGearRpm", "NextGearRpm", none, FIGURE(c.rpmAfterShiftUp), TEXT(Whole(c.rpmAfterShiftUp)), Row::kWithNextGear},
      {"torqueNextGear", "TorqueNextGear", UNIT(GMS::torqueText), FIGURE(c.torqueLossGain), TEXT(Whole(c.torqueLossGain * GMS::torque2Conversion)), Row::kWithNextGear},

      {"airResistance", "AirResistance", UNIT(GMS::forceText), FIGURE(c.airResistance), TEXT(Whole(c.airResistance * GMS::forceConversion))},
      {"forceFront", "WeightDistribution", UNIT("%-" + GMS::weightText), FIGURE(c.weightOnFront), TEXT(Plain(c.weightOnFrontRatio) + "\n" + Whole(c.weightOnFront * GMS::weightConversion))},
      {"forceRear", "", none, FIGURE(c.weightOnRear), TEXT(Plain(c.weightOnRearRatio) + "\n" + Whole(c.weightOnRear * GMS::weightConversion))},
      {"forceShifted", "WeightShiftedSmallerText", UNIT("%-" + GMS::weightText), FIGURE(c.weightShifted), TEXT("( " + Plain(c.weightShiftedRatio) + " % ) " + Plain(c.weightShifted * GMS::weightConversion))},
      {"kynetic", "Kynetic", UNIT(GMS::energieText), FIGURE(c.kyneticEnergy), TEXT(Whole(c.kyneticEnergy * GMS::energieConversion))},
      {"downforce", "Downforce", UNIT(GMS::forceText), FIGURE(c.carDownForce + c.spoilerDownForce), TEXT(Whole((c.carDownForce + c.spoilerDownForce) * GMS::forceConversion))},

      {"wheelRpm", "WheelRpm", none, FIGURE(c.wheelRpm), TEXT(Whole(c.wheelRpm))},
      {"tireGrip", "MaxGrip", UNIT(GMS::forceText), FIGURE(c.tireMaxGrip), TEXT(Whole(c.tireMaxGrip * GMS::forceConversion))},
      {"rollingResistance", "RollingResistance", UNIT(GMS::forceText), FIGURE(c.rollingResistance), TEXT(DecimalsAtMost(c.rollingResistance * GMS::forceConversion, 2)), Row::kFree, 2},
      {"rollingRadius", "RollingRadius", UNIT(GMS::distance2Text), FIGURE(0), TEXT(DecimalsAtMost(c.rollingRadius * GMS::distance2Conversion, 2))},
      {"wheelDiameter", "WheelDiameter", UNIT(GMS::distance2Text), FIGURE(0), TEXT(DecimalsAtMost(c.tireDiameter * 0.0254f * GMS::distance2Conversion, 2))},
      {"wheelCircumference", "WheelCircumference", UNIT(GMS::distance2Text), FIGURE(0), TEXT(DecimalsAtMost(c.tireCircumference * GMS::distance2Conversion, 2))},

      {"acceleration", "Acceleration", UNIT(GMS::speed2Text + "<sup>2</sup>"), FIGURE(c.carAcceleration), TEXT(DecimalsAtMost(c.carAcceleration * GMS::speed2Conversion, 2)), Row::kFree, 2},
      {"tractiveEffort", "TractiveEffort", UNIT(GMS::forceText), FIGURE(c.carTractiveEffort), TEXT(Whole(c.carTractiveEffort * GMS::forceConversion))},
      {"totalResistance", "TotalResistance", UNIT(GMS::forceText), FIGURE(c.totalResistance), TEXT(Whole(c.totalResistance * GMS::forceConversion))},
      {"surplusEffort", "SurplusEffort", UNIT(GMS::forceText), FIGURE(c.surplusEffort), TEXT(Whole(c.surplusEffort * GMS::forceConversion))},
      {"requiredPower", "RequiredPower", UNIT(GMS::powerText), FIGURE(c.requiredEnginePower), TEXT(Whole(c.requiredEnginePower * GMS::powerConversion))},
      {"powerToWeight", "PowerToWeight", UNIT(GMS::power2Text), FIGURE(c.powerToWeightRatio * kKwPerKg * GMS::power2Conversion), TEXT(DecimalsAtMost(c.powerToWeightRatio * kKwPerKg * GMS::power2Conversion, 2)), Row::kFree, 2},
      {"estimatedET", "EstimatedET", UNIT("s @ " + GMS::speedText), FIGURE(c.estimatedET), TEXT(DecimalsAtMost(c.estimatedET, 3) + " @ " + Plain(c.estimatedTrapSpeed * GMS::speedConversion)), Row::kFree, 3},
  };
#undef FIGURE
#undef TEXT
#undef UNIT
  return rows;
}
// clang-format on

CarTestSpecifications::CarTestSpecifications() {
  for (auto& row : Rows()) lines.push_back(std::make_unique<Line>(this, row.name));
}

void CarTestSpecifications::Refreshed() {
  Titles();
  resetAll = true;
}

void CarTestSpecifications::Titles() {
  for (size_t i = 0; i < lines.size(); ++i) {
    auto& row = Rows()[i];
    std::string unit = row.unit();
    if (*row.key) lines[i]->text->text = Tr(row.key) + (unit.empty() ? "" : " " + GMS::SpecUnitString(unit));
  }
}

void CarTestSpecifications::Frame() {
  auto& car = CarControleScript::carScript;
  if (!car) return;
  if (std::exchange(resetAll, false)) ResetOnlyOnces();
  if (std::exchange(lastGear, car->gear) != car->gear) {
    if (car->gear == 1) engine::Log::Info("OnlyOnce2");
    if (car->gear > car->topGear) engine::Log::Info("OnlyOnce1");
  }
  for (size_t i = 0; i < lines.size(); ++i)
    if (lines[i]->value->activeAndEnabled()) Refresh(Rows()[i], *lines[i], *car);
  rearWeightDistributionImageFill->fillAmount = car->weightOnRearRatio / 100;
}

void CarTestSpecifications::ResetOnlyOnces() {
  lastGear = -1;
  for (auto& line : lines) line->last = NAN, line->isBlank = false;
}

void CarTestSpecifications::Refresh(const Row& row, Line& line, const Drivetrain& car) {
  int needed = row.needs == Row::kFree ? 0 : 2, most = row.needs == Row::kWithNextGear ? car.topGear : 99;
  bool isBlank = car.gear < needed || car.gear > most;
  float unit = std::pow(10.f, float(row.decimals)), figure = row.figure(car);
  bool isSame = engine::RoundHalfEven(figure * unit) == engine::RoundHalfEven(line.last * unit);
  if (isBlank ? line.isBlank : isSame && !line.isBlank) return;
  line.isBlank = isBlank;
  line.last = figure;
  line.value->text = isBlank ? "--" : row.text(car);
}

}  // namespace game
