#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace engine {
class Curve;
}

namespace game {

// The torque of the car on show over its engine speed. The garage compares it with the stage being browsed,
// the builder with the build as last paid. The graph is empty while the potential is recalculated.
class TorqueCurveTypeGraph : public engine::Behaviour {
 public:
  inline static engine::Ref<TorqueCurveTypeGraph> inst;
  // Samples an efficiency curve from idle to the rev limit; both coordinates are fractions.
  static std::vector<engine::Vec2> Sample(const engine::Curve& curve);

  void Created() override { inst = this; }
  void Enabled() override;
  void Refreshed() override { RefreshTraduction(); }
  void Frame() override;

 private:
  engine::Wired<engine::Polyline> current{this, "current"}, comparison{this, "comparison"};
  engine::Wired<engine::Text> calculatingText{this, "calculatingText"},
      torqueGraphText{this, "torqueGraphText"}, rpmGraphText{this, "rpmGraphText"};
  bool isDrawn = false;
  bool redraw = false;                // The car may have changed while the graph was hidden.
  float fullTorque = 0, fullRpm = 0;  // The values at the ends of the axes.

  void RefreshTraduction();  // Writes the captions.
  void ClearPoint();
  void DrawLinesOnFakeUpdateFunction();
  void DrawUpgradeCurve();
  void Draw(engine::Polyline& line, const engine::Curve& curve, float torque, float maxRpm) const;
};

}  // namespace game
