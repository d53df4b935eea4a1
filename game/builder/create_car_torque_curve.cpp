#include "game/builder/create_car_torque_curve.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "game/builder/create_car.h"
#include "game/builder/save_tune.h"
#include "game/car/torque_curves_list.h"
#include "game/garage/torque_curve_type_graph.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(CreateCarTorqueCurve)
BEHAVIOUR(DynoPanel)

using engine::Log, engine::Vec2;
using Car = CreateCar;

namespace {
constexpr float kHeight = 504, kGap = 8;
constexpr float graphMaxRpm = 12000, graphMaxTorque = 1200;  // in the player's unit of torque
constexpr Vec2 kGrid(1000, 100);

// Returns the rpm and the lb.ft at the ends of the axes.
Vec2 AxisEnds() { return {graphMaxRpm, graphMaxTorque / GMS::torqueConversion}; }
}  // namespace

void CreateCarTorqueCurve::Created() {
  for (int point = 0; point < int(handles.size()); ++point)
    handles[point]->dragged.Add([this, point](Vec2) { Drag(point); });
  // The other two may hold the peak up. A finger that only moves it sideways doesn't keep its height.
  handles[1]->dragEnded.Add([this] {
    constexpr float kStray = 20;
    float asked = (plot->Local(handles[1]->pointer).y + kStray) / plot->Size().y * AxisEnds().y;
    if (asked < Car::indicatedTorque) Car::inst->Explain(Build::kPeakTorque, asked);
  });
}

void CreateCarTorqueCurve::Refreshed() {
  auto caption = [](const std::string& name, const std::string& unit, float step) {
    return name + GMS::SpecUnitString(unit + " x " + GMS::ShortText(step));
  };
  torqueGraphText->text = caption(Tr("Torque"), " " + GMS::torqueText, kGrid.y);
  powerGraphText->text = caption(Tr("Power"), " " + GMS::powerText, kGrid.y);
  rpmGraphText->text = caption(GMS::rpmTextMajuscule, "", kGrid.x);
  redraw = true;
}

void CreateCarTorqueCurve::Frame() {
  Resize();
  GraphLimit();
  PlaceHandles();
}

// The graph is empty while the car is recalculated and while its size changes.
void CreateCarTorqueCurve::LateFrame() {
  bool canDraw = GMS::potentialChecked && !isResizing;
  if (std::exchange(redraw, false) || !canDraw) ClearPoint();
  GMS::SetActiveSafe(calculatingText, !canDraw);
  if (!canDraw || !curveLine->points.empty()) return;
  DrawCurrentVeCurve();
  if (SaveTune::cost[Car::kDyno] > SaveTune::kCounts) DrawUpgradeCurve();
}

void CreateCarTorqueCurve::ClearPoint() {
  if (!curveLine->points.empty()) Log::Info("Clear points big graph");
  if (!upgradeCurveLine->points.empty()) Log::Info("Clear points for upgrades big graph");
  for (auto* line : {curveLine.Get(), powerLine.Get(), upgradeCurveLine.Get()}) line->points.clear();
}

// The graph shrinks to make room for the cart, except while a handle is dragged.
void CreateCarTorqueCurve::Resize() {
  constexpr float kSettled = 0.5f;
  if (Car::dynoFullScreen) isResizing = false;
  if (Car::dynoFullScreen || std::ranges::any_of(handles, [](auto& handle) { return handle->isPressed; }))
    return;
  bool hasCart = SaveTune::totalTuneCost >= SaveTune::kCounts;
  float target = hasCart ? kHeight - cart->Size().y - kGap : kHeight;
  auto& own = *object().rectangle;
  Vec2 size = own.Size();
  isResizing = std::abs(size.y - target) > kSettled;
  own.SetSize({size.x, engine::Lerp(size.y, target, engine::Clock::deltaTime * GMS::upDownPanelSpeed)});
}

void CreateCarTorqueCurve::GraphLimit() {
  Vec2 allowed = Vec2(Car::currentMaximumGraphRpm, Car::currentMaximumGraphTorque) / AxisEnds();
  if (GMS::stage > 7) allowed = Vec2(1);
  rpmLimitPanel->anchorMin.x = std::min(allowed.x, 1.f);
  torqueLimitPanel->anchorMin.y = std::min(allowed.y, 1.f);

  Vec2 step = kGrid / Vec2(graphMaxRpm, graphMaxTorque);
  for (int axis : {0, 1}) {
    auto& lines = axis == 0 ? rpmGrid : torqueGrid;
    for (size_t i = 0; i < lines.size(); ++i) {
      lines[i]->anchorMin[axis] = lines[i]->anchorMax[axis] = step[axis] * float(i);
      GMS::SetActiveSafe(lines[i]->object().Children()[0], i % 2 == 0);  // Every other line is numbered.
    }
  }
}

Vec2 CreateCarTorqueCurve::PlaceDot(float rpm, float torque) const {
  return plot->Size() * Vec2(rpm, torque) / AxisEnds();
}

void CreateCarTorqueCurve::PlaceHandles() {
  torqueLine->points = {PlaceDot(Car::idle, Car::startTorque),
                        PlaceDot(Car::maxTorqueRpm, Car::indicatedTorque),
                        PlaceDot(Car::engineMaxRpm, Car::finishTorque), PlaceDot(Car::engineMaxRpm, 0)};
  for (size_t i = 0; i < handles.size(); ++i)
    handles[i]->object().rectangle->anchoredPosition = torqueLine->points[i];
}

// Power shares the axis of the torque, in its own unit, and ends where it leaves the graph.
void CreateCarTorqueCurve::DrawCurrentVeCurve() {
  constexpr float kRpmOfEqualPower = 5252;  // There hp and lb.ft are the same number.
  Log::Info("Draw line big graph");
  for (Vec2 sample : TorqueCurveTypeGraph::Sample(TorqueCurvesList::veCurve)) {
    float rpm = sample.x * Car::engineMaxRpm, torque = sample.y * Car::indicatedTorque;
    curveLine->points.push_back(PlaceDot(rpm, torque));
    float power = torque * rpm / kRpmOfEqualPower * GMS::powerConversion;
    if (power <= graphMaxTorque) powerLine->points.push_back(PlaceDot(rpm, power / GMS::torqueConversion));
  }
}

void CreateCarTorqueCurve::DrawUpgradeCurve() {
  Log::Info("Draw line for upgrades big graph");
  auto& paid = CreateCar::installed;
  for (Vec2 sample : TorqueCurveTypeGraph::Sample(TorqueCurvesList::projectCarStockCurve))
    upgradeCurveLine->points.push_back(
        PlaceDot(sample.x * paid[Build::kMaxRpm], sample.y * paid[Build::kPeakTorque]));
}

void CreateCarTorqueCurve::Drag(int point) {
  if (GMS::cameraCheck || GMS::loading || GMS::openSaveTune || TutorialTunePanel::IsLeading()) return;
  constexpr int kTorques[] = {Build::kStartTorque, Build::kPeakTorque, Build::kEndTorque};
  constexpr int kSpeeds[] = {-1, Build::kTorqueRpm, Build::kMaxRpm};
  Vec2 at = plot->Local(handles[point]->pointer) / plot->Size() * AxisEnds();
  CreateCar::inst->Slide(kTorques[point], at.y);
  if (kSpeeds[point] >= 0) CreateCar::inst->Slide(kSpeeds[point], at.x);
}

void DynoPanel::Frame() {
  bool isShown = Car::open[Car::kEngine] && !GMS::cameraCheck;
  object().Get<engine::Animator>()->SetBool("Show", isShown);
  if (!isShown) return;
  line->points = TorqueCurveTypeGraph::Sample(TorqueCurvesList::veCurve);
  for (auto& point : line->points) point *= line->object().rectangle->Size();
}

}  // namespace game
