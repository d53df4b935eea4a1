#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The telemetry of the last race as a graph: one value along the way, marked where the gear was changed up
// and at the finish.
class GearChangeSlider : public engine::Behaviour {
 public:
  enum TypeOfValue { kRpm, kSpeed, kTorque, kHp };

  void ShowGraph(int type);
  void Refreshed() override;

 private:
  struct Graph;
  static Graph Of(int type);
  void WantToRefreshGridNumber(const Graph& graph, float top);
  void SetAverageText(const Graph& graph);
  void Mark(size_t point, int gear, float value);

  int shown = kRpm;
  engine::Wired<engine::Polyline> line{this, "graphLine"};
  engine::Wired<engine::Object> marks{this, "graphMarks"}, note{this, "graphNote"};
  engine::WiredList<engine::Text> valueNumbers{this, "graphValue"}, distanceNumbers{this, "graphDistance"};
  engine::WiredList<engine::Image> tabs{this, "graphTab"};
  engine::Wired<engine::Text> valueTitleText{this, "graphValueTitle"},
      distanceTitleText{this, "graphDistanceTitle"}, averageText{this, "graphAverage"};
};

}  // namespace game
