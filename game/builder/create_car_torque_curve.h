#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The dyno graph shows torque and power of the build over engine speed, and the torque of the last paid
// build. The three points that shape the curve can be dragged. What the career doesn't allow yet is shaded.
class CreateCarTorqueCurve : public engine::Behaviour {
 public:
  inline static bool redraw = false;  // Set this when the build or the paid build has changed.

  void Created() override;
  void Refreshed() override;
  void Frame() override;
  void LateFrame() override;

 private:
  Wired<engine::Rectangle> plot{this, "dynoPlot"}, rpmLimitPanel{this, "rpmLimitPanel"},
      torqueLimitPanel{this, "torqueLimitPanel"};
  Wired<engine::Rectangle> cart{this, "totalCostPanel"};
  WiredList<engine::Rectangle> rpmGrid{this, "rpmGrid"}, torqueGrid{this, "torqueGrid"};
  Wired<engine::Polyline> curveLine{this, "curveLine"}, powerLine{this, "powerLine"},
      upgradeCurveLine{this, "upgradeCurveLine"}, torqueLine{this, "torqueLine"};
  Wired<engine::Text> powerGraphText{this, "powerGraphText"}, torqueGraphText{this, "torqueGraphText"},
      rpmGraphText{this, "rpmGraphText"};
  Wired<engine::Object> calculatingText{this, "calculatingText"};
  WiredList<engine::Control> handles{this, "torqueButtons"};

  bool isResizing = true;

  engine::Vec2 PlaceDot(float rpm, float torque) const;
  void Resize();
  void GraphLimit();
  void PlaceHandles();
  void ClearPoint();
  void DrawCurrentVeCurve();
  void DrawUpgradeCurve();
  void Drag(int point);
};

// A small preview of the torque curve, on the engine's page.
class DynoPanel : public engine::Behaviour {
 public:
  void Frame() override;

 private:
  Wired<engine::Polyline> line{this, "dynoPreviewLine"};
};

}  // namespace game
