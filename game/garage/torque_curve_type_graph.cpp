#include "game/garage/torque_curve_type_graph.h"

#include <algorithm>
#include <utility>

#include "engine/core/log.h"
#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/car/torque_curves_list.h"
#include "game/garage/garage_stage.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(TorqueCurveTypeGraph)

using engine::Log;

namespace {
constexpr int kTorqueSteps = 6, kRpmSteps = 12;  // of the grid

// Returns a stock value as the highest stage would raise it.
float AtBest(float stock, float percentOfAStage) {
  return stock + GMS::PercentageToValue(percentOfAStage * float(GMS::maxCarStage), stock);
}

std::string StepText(const std::string& name, float step) {
  return name + " x " + std::to_string(int(engine::RoundHalfEven(step)));
}
}  // namespace

void TorqueCurveTypeGraph::Enabled() {
  if (!std::exchange(redraw, true)) Log::Info("wantToRedraw");
}

void TorqueCurveTypeGraph::RefreshTraduction() {
  torqueGraphText->text = StepText(Tr("Torque"), fullTorque / kTorqueSteps * GMS::torqueConversion);
  rpmGraphText->text = StepText(GMS::rpmTextMajuscule, fullRpm / kRpmSteps);
}

void TorqueCurveTypeGraph::Frame() {
  if (!CarControleScript::carScript) return;
  if (redraw) Log::Info("Redrawing");
  if (std::exchange(redraw, false) || (isDrawn && !GMS::potentialChecked)) ClearPoint();
  if (!isDrawn && GMS::potentialChecked) DrawLinesOnFakeUpdateFunction();
}

void TorqueCurveTypeGraph::ClearPoint() {
  isDrawn = false;
  current->points.clear();
  comparison->points.clear();
  calculatingText->object().SetActive(true);
  Log::Info("Clear torque curve");
  if (GMS::garage || GMS::createCar) Log::Info("Clear torque curve upgrade");
}

void TorqueCurveTypeGraph::DrawLinesOnFakeUpdateFunction() {
  isDrawn = true;
  auto& car = *CarControleScript::carScript;
  float torque = car.indicatedTorque, rpm = car.defaultEngineMaxRpm;
  if (GMS::createCar) {  // The installed build may be the stronger one.
    torque = std::max(torque, CreateCar::installed[Build::kPeakTorque]);
    rpm = std::max(rpm, CreateCar::installed[Build::kMaxRpm]);
  }
  fullTorque = AtBest(torque, Upgrades::UpgradeIndicatedTorque(1));
  fullRpm = AtBest(rpm, Upgrades::UpgradeEngineMaxRpm(1));
  Draw(*current, TorqueCurvesList::veCurve, car.Torque(), car.engineMaxRpm);
  Log::Info("Torque curve drawn");
  DrawUpgradeCurve();
  if (!comparison->points.empty()) Log::Info("Torque curve upgrade drawn");
  RefreshTraduction();
  calculatingText->object().SetActive(false);
}

void TorqueCurveTypeGraph::DrawUpgradeCurve() {
  auto& car = *CarControleScript::carScript;
  if (GMS::createCar && GMS::carSelected == 0) {
    if (SaveTune::cost[CreateCar::kDyno] <= SaveTune::kCounts) return;
    comparison->color = ColorsAndSprites::dim;
    Draw(*comparison, TorqueCurvesList::projectCarStockCurve, CreateCar::installed[Build::kPeakTorque],
         CreateCar::installed[Build::kMaxRpm]);
  } else if (GMS::garage && GMS::carSelected != 0 && GarageStage::open[CarPart::kEngine]) {
    int installed = GarageStage::upgradeInstalled[CarPart::kEngine],
        browsed = GarageStage::inst->currentUpgrade[CarPart::kEngine];
    if (browsed == installed) return;
    int stages = std::abs(browsed - installed);
    float direction = browsed > installed ? 1.f : -1.f;
    comparison->color = ColorsAndSprites::differenceColors[browsed > installed];
    Draw(*comparison, TorqueCurvesList::upgradeCurve,
         car.Torque() + direction * car.indicatedTorque * Upgrades::UpgradeIndicatedTorque(stages) / 100.f,
         car.engineMaxRpm +
             direction * car.defaultEngineMaxRpm * Upgrades::UpgradeEngineMaxRpm(stages) / 100.f);
  }
}

std::vector<engine::Vec2> TorqueCurveTypeGraph::Sample(const engine::Curve& curve) {
  constexpr float kStep = 0.05f;
  std::vector<engine::Vec2> points;
  if (curve.keys.size() < 2) return points;
  float idle = curve.keys[1].time;
  for (float rpm = idle; rpm <= 1 + kStep; rpm += kStep) {
    float at = std::min(rpm, 1.f);
    points.emplace_back(at, curve.Evaluate(at));
  }
  return points;
}

void TorqueCurveTypeGraph::Draw(engine::Polyline& line, const engine::Curve& curve, float torque,
                                float maxRpm) const {
  line.points = Sample(curve);
  for (auto& point : line.points)
    point *= line.object().rectangle->Size() * engine::Vec2(maxRpm / fullRpm, torque / fullTorque);
}

}  // namespace game
