#include "game/race/hud/gear_change_slider.h"

#include <algorithm>

#include "engine/scene/templates.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/race/results/race_details.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(GearChangeSlider)

using engine::Text, engine::Vec2;

namespace {
std::string Whole(float value) { return std::to_string(int(engine::RoundHalfEven(value))); }
}  // namespace

struct GearChangeSlider::Graph {
  const std::vector<RaceDetails::Dot>& dots;
  float RaceDetails::Dot::*value;
  float maximum, average;
  float conversion;  // to the player's unit
  const std::string& unit;
  const char* nameKey = nullptr;  // none where the unit is the name
};

GearChangeSlider::Graph GearChangeSlider::Of(int type) {
  using Dot = RaceDetails::Dot;
  const Drivetrain& car = *PlayerModel();
  auto &revs = RaceDetails::rpmDotList, &others = RaceDetails::dotList;
  const Graph all[] = {
      {revs, &Dot::rpmValue, car.engineMaxRpm, car.rpmTroughRace, 1, GMS::rpmTextMajuscule},
      {others, &Dot::speedValue, car.maxSpeed, car.speedTroughRace, GMS::speedConversion, GMS::speedText,
       "TrapSpeed"},
      {others, &Dot::torqueValue, car.maxTorqueForGraph, car.torqueTroughRace, GMS::torqueConversion,
       GMS::torqueText, "Torque"},
      {others, &Dot::hpValue, car.maxHp, car.hpTroughRace, GMS::powerConversion, GMS::powerText, "Power"}};
  return all[type];
}

void GearChangeSlider::Refreshed() {
  float tenth = GMS::distance * GMS::distance2Conversion / 10;
  for (size_t i = 0; i < distanceNumbers.size(); ++i) distanceNumbers[i]->text = Whole(tenth * float(i));
  distanceTitleText->text = Tr("Distance") + GMS::SpecUnitString(" " + GMS::distance2Text);
  ShowGraph(shown);
}

void GearChangeSlider::ShowGraph(int type) {
  shown = type;
  for (int i = 0; i < int(tabs.size()); ++i) {
    auto color = ColorsAndSprites::selectionColors[i == type];
    tabs[i]->color = tabs[i]->object().GetInChildren<Text>()->color = color;
  }
  note->SetActive(type >= kTorque);  // Their averages may lie above the curve.
  const Graph graph = Of(type);
  float top = graph.maximum;  // Nitro can raise the values above it.
  for (auto& dot : graph.dots) top = std::max(top, dot.*graph.value);
  WantToRefreshGridNumber(graph, top);
  SetAverageText(graph);

  for (auto* mark : std::vector(marks->Children())) mark->DestroyNow();
  line->points.clear();
  Vec2 size = line->object().rectangle->Size();
  auto isFinish = [](auto& dot) { return dot.positionZValue >= GMS::distance; };
  for (auto& dot : graph.dots) {
    float way = std::min(dot.positionZValue / GMS::distance, 1.f);
    line->points.push_back(size * Vec2(way, dot.*graph.value / top));
    if (isFinish(dot)) break;
  }
  for (size_t i = 0; i < line->points.size(); ++i)
    if (auto& dot = graph.dots[i]; dot.typeOfDot == RaceDetails::Dot::withGear || isFinish(dot))
      Mark(i, dot.gear, dot.*graph.value * graph.conversion);
}

void GearChangeSlider::WantToRefreshGridNumber(const Graph& graph, float top) {
  for (size_t i = 0; i < valueNumbers.size(); ++i)
    valueNumbers[i]->text = Whole(top * graph.conversion * 0.25f * float(i));
  valueTitleText->text =
      graph.nameKey ? Tr(graph.nameKey) + GMS::SpecUnitString(" " + graph.unit) : graph.unit;
}

void GearChangeSlider::SetAverageText(const Graph& graph) {
  averageText->text =
      Tr("Average") + " " + Whole(graph.average * graph.conversion) + GMS::SpecUnitString(" " + graph.unit);
}

void GearChangeSlider::Mark(size_t point, int gear, float value) {
  constexpr float kGap = 8, kBelow = -52;
  auto mark = engine::Templates::Create("UI/parts/GearMark", marks.Get());
  auto& points = line->points;
  Vec2 at = mark->rectangle->anchoredPosition = points[point];
  // The number goes below the mark where the line is above it, and beside the axis instead of over it.
  float above = point > 0 ? points[point - 1].y - at.y : 0;
  if (point + 1 < points.size()) above += points[point + 1].y - at.y;
  auto number = engine::FindNear(*mark, "ValueText")->Get<Text>();
  number->text = Whole(value);
  float reach = number->PreferredSize().x / 2 + kGap;
  number->object().rectangle->anchoredPosition = {std::max(reach - at.x, 0.f), above > 0 ? kBelow : 0};
  engine::FindNear(*mark, "GearText")->Get<Text>()->text = std::to_string(gear - 1);
  engine::FindNear(*mark, "GearDot")->SetActive(gear > 0);  // The finish shows only its value.
}

}  // namespace game
