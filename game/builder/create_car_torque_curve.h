#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The dyno: torque and power of the build over its engine speed, and its torque as it was paid last. The
// three points that shape it can be dragged; what the career doesn't allow yet is shaded.
class CreateCarTorqueCurve : public engine::Behaviour {
 public:
  void Created() override;
  void Enabled() override;
  void Frame() override;

 private:
  Wired<engine::Rectangle> plot{this, "dynoPlot"}, rpmLimitPanel{this, "rpmLimitPanel"},
      torqueLimitPanel{this, "torqueLimitPanel"};
  Wired<engine::Rectangle> cart{this, "totalCostPanel"};
  WiredList<engine::Rectangle> rpmGrid{this, "rpmGrid"}, torqueGrid{this, "torqueGrid"};
  Wired<engine::Polyline> curveLine{this, "curveLine"}, powerLine{this, "powerLine"},
      upgradeCurveLine{this, "upgradeCurveLine"};
  Wired<engine::Text> torqueGraphText{this, "torqueGraphText"}, rpmGraphText{this, "rpmGraphText"};
  Wired<engine::Object> calculatingText{this, "calculatingText"};
  WiredList<engine::Control> handles{this, "torqueButton"};

  engine::Vec2 full{1};  // rpm and lb.ft at the ends of the axes

  engine::Vec2 Place(float rpm, float torque) const;
  void Resize();
  void Shade();
  void Draw();
  void Drag(int point);
};

}  // namespace game
