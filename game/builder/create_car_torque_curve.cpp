#include "game/builder/create_car_torque_curve.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "game/builder/create_car.h"
#include "game/builder/save_tune.h"
#include "game/car/torque_curves_list.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(CreateCarTorqueCurve)

using engine::Vec2;
using Car = CreateCar;

namespace {
constexpr float kHeight = 504, kGap = 48;  // the gap holds the cart's handle
constexpr float kRoom = 1.2f;              // beyond what the career allows
constexpr float kRpmGrid = 1000, kTorqueGrid = 100;
}  // namespace

void CreateCarTorqueCurve::Created() {
  for (int point = 0; point < int(handles.size()); ++point)
    handles[point]->dragged.Add([this, point](Vec2) { Drag(point); });
}

void CreateCarTorqueCurve::Enabled() {
  torqueGraphText->text =
      Tr("Torque") + GMS::SpecUnitString(" " + GMS::torqueText + " x " + GMS::ShortText(kTorqueGrid));
  rpmGraphText->text = GMS::rpmTextMajuscule + GMS::SpecUnitString(" x " + GMS::ShortText(kRpmGrid));
}

void CreateCarTorqueCurve::Frame() {
  Resize();
  Shade();
  Draw();
  GMS::SetActiveSafe(calculatingText, !GMS::potentialChecked);
}

// It makes room for the cart.
void CreateCarTorqueCurve::Resize() {
  bool hasCart = SaveTune::totalTuneCost > SaveTune::kCounts;
  float target = hasCart ? kHeight - cart->Size().y - kGap : kHeight;
  auto& own = *object().rectangle;
  Vec2 size = own.Size();
  own.SetSize({size.x, engine::Lerp(size.y, target, engine::Clock::deltaTime * GMS::upDownPanelSpeed)});
}

void CreateCarTorqueCurve::Shade() {
  Vec2 allowed(Car::currentMaximumGraphRpm, Car::currentMaximumGraphTorque);
  full = allowed * (GMS::stage > 7 ? 1.f : kRoom);
  rpmLimitPanel->anchorMin.x = allowed.x / full.x;
  torqueLimitPanel->anchorMin.y = allowed.y / full.y;

  Vec2 step(kRpmGrid / full.x, kTorqueGrid / GMS::torqueConversion / full.y);
  for (int axis : {0, 1}) {
    auto& lines = axis == 0 ? rpmGrid : torqueGrid;
    for (size_t i = 0; i < lines.size(); ++i) {
      float at = step[axis] * float(i);
      GMS::SetActiveSafe(lines[i]->object(), at <= 1);
      lines[i]->anchorMin[axis] = lines[i]->anchorMax[axis] = at;
    }
  }
}

Vec2 CreateCarTorqueCurve::Place(float rpm, float torque) const {
  return plot->Size() * Vec2(rpm, torque) / full;
}

void CreateCarTorqueCurve::Draw() {
  constexpr int kPieces = 48;
  auto draw = [&](engine::Polyline& line, const engine::Curve& curve, float torque, float maxRpm,
                  bool isPower) {
    line.points.clear();
    for (int i = 0; i <= kPieces; ++i) {
      float rpm = engine::Lerp(Car::idle, maxRpm, float(i) / kPieces);
      float value = curve.Evaluate(rpm / maxRpm) * torque;
      if (isPower) value *= rpm / full.x;  // the axis ends where most torque at most revs would be
      line.points.push_back(Place(rpm, value));
    }
  };
  auto now = TorqueCurvesList::ProjectCurve(Car::idle, Car::maxTorqueRpm, Car::engineMaxRpm, Car::startTorque,
                                            Car::indicatedTorque, Car::finishTorque);
  draw(*curveLine, now, Car::indicatedTorque, Car::engineMaxRpm, false);
  draw(*powerLine, now, Car::indicatedTorque, Car::engineMaxRpm, true);
  bool isChanged = SaveTune::cost[Car::kDyno] > SaveTune::kCounts;
  GMS::SetActiveSafe(upgradeCurveLine->object(), isChanged);
  if (isChanged)
    draw(*upgradeCurveLine, TorqueCurvesList::projectCarStockCurve, SaveTune::start[Build::kPeakTorque],
         SaveTune::start[Build::kMaxRpm], false);

  const Vec2 points[] = {Place(Car::idle, Car::startTorque), Place(Car::maxTorqueRpm, Car::indicatedTorque),
                         Place(Car::engineMaxRpm, Car::finishTorque)};
  for (size_t i = 0; i < handles.size(); ++i) handles[i]->object().rectangle->anchoredPosition = points[i];
}

void CreateCarTorqueCurve::Drag(int point) {
  if (GMS::cameraCheck || GMS::loading || GMS::openSaveTune || TutorialTunePanel::IsLeading()) return;
  constexpr int kTorques[] = {Build::kStartTorque, Build::kPeakTorque, Build::kEndTorque};
  constexpr int kSpeeds[] = {-1, Build::kTorqueRpm, Build::kMaxRpm};
  Vec2 at = plot->Local(handles[point]->pointer) / plot->Size() * full;
  CreateCar::inst->Slide(kTorques[point], at.y);
  if (kSpeeds[point] >= 0) CreateCar::inst->Slide(kSpeeds[point], at.x);
}

}  // namespace game
