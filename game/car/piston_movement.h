#pragma once
#include "engine/core/behaviour.h"
#include "engine/core/curve.h"

namespace game {

// Moves a piston of an engine model up and down its bore.
class PistonMovement : public engine::Behaviour {
 public:
  engine::Curve animCurve = engine::Curve::Smooth({{0, 0}, {0.5f, 1}, {1, 0}});
  engine::Vec3 lowPosition{0.08573509f, 0.2674567f, 0.1360446f},
      highPosition{0.1201228f, 0.3470324f, 0.1361797f};
  bool isImpaired = false;  // half a turn late

  void Started() override { time = isImpaired ? 0.5f : 0; }
  void Frame() override;
  void LateFrame() override;

 private:
  float time = 0;  // share of a turn
};

}  // namespace game
