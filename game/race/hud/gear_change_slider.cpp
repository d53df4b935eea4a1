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
  const Graph graph = Of(type);
  float top = graph.maximum;  // Nitro can raise the values above it.
  for (auto& dot : graph.dots) top = std::max(top, dot.*graph.value);
  WantToRefreshGridNumber(graph, top);
  SetAverageText(graph);

  for (auto* mark : std::vector(marks->Children())) mark->Destroy();
  line->points.clear();
  Vec2 size = line->object().rectangle->Size();
  for (auto& dot : graph.dots) {
    float value = dot.*graph.value;
    Vec2 place = size * Vec2(std::min(dot.positionZValue / GMS::distance, 1.f), value / top);
    line->points.push_back(place);
    bool isFinish = dot.positionZValue >= GMS::distance;
    if (dot.typeOfDot == RaceDetails::Dot::withGear || isFinish) Mark(dot.gear, value * graph.conversion);
  }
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

void GearChangeSlider::Mark(int gear, float value) {
  auto mark = engine::Templates::Create("UI/parts/GearMark", marks.Get());
  auto& points = line->points;
  mark->rectangle->anchoredPosition = points.back();
  // The number goes below the mark when the line comes from above.
  if (points.size() > 1 && points[points.size() - 2].y > points.back().y)
    engine::FindNear(*mark, "ValueText")->rectangle->anchoredPosition.y = -52;
  engine::FindNear(*mark, "GearText")->Get<Text>()->text = std::to_string(gear - 1);
  engine::FindNear(*mark, "ValueText")->Get<Text>()->text = Whole(value);
  engine::FindNear(*mark, "GearDot")->SetActive(gear > 0);  // The finish shows only its value.
}

}  // namespace game
