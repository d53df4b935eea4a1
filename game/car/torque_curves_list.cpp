#include "game/car/torque_curves_list.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/car/stock_car_specs.h"
#include "game/garage/garage_stage.h"
#include "game/state/gms.h"

namespace game {
namespace {

using engine::Curve;
using engine::Vec2;

constexpr int kKeys = 11, kIdle = 1, kPeak = 5;

// The shape of a catalogue car's engine: up from idle, one peak, down to the rev limit. An engine that peaks
// low holds its torque for long and then lets go; one that peaks high rises all the way.
Curve Reference(int car) {
  const StockCarSpecs& s = *StockCarSpecs::Of(car);
  float idle = s.idle / s.engineMaxRpm, peak = s.maxTorqueRpm / s.engineMaxRpm;
  float atIdle = 0.45f + s.VEStart, atLimit = s.VEFinish / StockCarSpecs::kTheoricalVE;
  float plateau = 2.f + 3.f * (1.f - peak);
  std::vector<Vec2> points{{0, atIdle * 0.9f}};
  for (int i = kIdle; i <= kPeak; ++i) {
    float x = float(i - kIdle) / float(kPeak - kIdle);
    points.push_back({engine::Lerp(idle, peak, x), 1.f - (1.f - atIdle) * (1.f - x) * (1.f - x)});
  }
  for (int i = kPeak + 1; i < kKeys; ++i) {
    float x = float(i - kPeak) / float(kKeys - 1 - kPeak);
    points.push_back({engine::Lerp(peak, 1.f, x), 1.f - (1.f - atLimit) * std::pow(x, plateau)});
  }
  Curve curve = Curve::Smooth(std::move(points));
  curve.keys[kPeak].in = curve.keys[kPeak].out = 0;
  return curve;
}

size_t PeakIndex(const Curve& curve) {
  return std::ranges::max_element(curve.keys, {}, &Curve::Key::value) - curve.keys.begin();
}

// A key may pass its neighbours; the list stays in order of time.
void MoveKey(Curve& curve, size_t index, float time) {
  curve.keys[index].time = time;
  std::stable_sort(curve.keys.begin(), curve.keys.end(), [](auto& a, auto& b) { return a.time < b.time; });
}

}  // namespace

Curve TorqueCurvesList::CatalogueCurve(int car, float idle, float maxTorqueRpm, float engineMaxRpm) {
  Curve curve = Reference(car);
  size_t peak = PeakIndex(curve);
  MoveKey(curve, kIdle, idle / engineMaxRpm);
  MoveKey(curve, peak, maxTorqueRpm / engineMaxRpm);
  return curve;
}

Curve TorqueCurvesList::ProjectCurve(float idle, float maxTorqueRpm, float engineMaxRpm, float startTorque,
                                     float indicatedTorque, float finishTorque) {
  constexpr float kSteepest = 3.1416f;
  float start = startTorque / indicatedTorque, finish = finishTorque / indicatedTorque;
  return Curve({{0, start},
                {idle / engineMaxRpm, start, 0, kSteepest * engine::Clamp01(1.f - start)},
                {maxTorqueRpm / engineMaxRpm, 1},
                {1, finish, -kSteepest * engine::Clamp01(1.f - finish), 0}});
}

void TorqueCurvesList::SetCurveLinear(Curve& curve) {
  size_t index = PeakIndex(curve);
  Curve::Key &peak = curve.keys[index], &next = curve.keys.at(index + 1);
  peak.out = next.in = (next.value - peak.value) / (next.time - peak.time);
}

void TorqueCurvesList::SelectCurveForCar(Drivetrain& car, bool isOwner) {
  if (car.curveType == 0)
    CurrentCurveProjectCar(car, isOwner);
  else if (StockCarSpecs::Of(car.curveType))
    CurrentCurve(car, isOwner);
  car.veCurve = isOwner ? &veCurve : &computerVECurve;
  curveDone = true;
}

void TorqueCurvesList::CurrentCurve(const Drivetrain& car, bool isOwner) {
  (isOwner ? veCurve : computerVECurve) =
      CatalogueCurve(car.curveType, car.idle, car.maxTorqueRpm, car.engineMaxRpm);
  if (isOwner) upgradeCurve = veCurve;
  if (isOwner && GMS::garage && GarageStage::inst) CurveForUpgradesTest(car);
  engine::Log::Info("Torque Curve done");
}

void TorqueCurvesList::CurveForUpgradesTest(const Drivetrain& car) {
  int stage = GarageStage::inst->currentUpgrade[CarPart::kEngine];
  upgradeCurve = CatalogueCurve(
      car.curveType, car.idle, car.defaultMaxTorqueRpm * (1.f + Upgrades::UpgradeMaxTorqueRpm(stage) / 100.f),
      car.defaultEngineMaxRpm * (1.f + Upgrades::UpgradeEngineMaxRpm(stage) / 100.f));
  engine::Log::Info("Torque Curve Upgrade test done");
}

void TorqueCurvesList::CurrentCurveProjectCar(const Drivetrain& car, bool isOwner) {
  (isOwner ? veCurve : computerVECurve) = ProjectCurve(
      car.idle, car.maxTorqueRpm, car.engineMaxRpm, car.startTorque, car.indicatedTorque, car.finishTorque);
  engine::Log::Info("Torque Curve Project car done");
  if (GMS::createCar && SaveTune::inst) LastCurveProjectCar(car);
}

void TorqueCurvesList::LastCurveProjectCar(const Drivetrain& car) {
  const auto& was = CreateCar::installed;
  projectCarStockCurve =
      ProjectCurve(car.idle, was[Build::kTorqueRpm], was[Build::kMaxRpm], was[Build::kStartTorque],
                   was[Build::kPeakTorque], was[Build::kEndTorque]);
}

}  // namespace game
