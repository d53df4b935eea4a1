#include "game/car/piston_movement.h"

#include "engine/core/clock.h"
#include "engine/graphics/renderables.h"

namespace game {
BEHAVIOUR(PistonMovement)

void PistonMovement::Frame() {
  constexpr float kTurnsPerSecond = 3.6f;
  time += engine::Clock::deltaTime * kTurnsPerSecond;
  object().localPosition =
      lowPosition + (highPosition - lowPosition) * animCurve.Evaluate(engine::Clamp01(time));
  if (time >= 1) time = 0;
}

// The x-ray view shows and colours whole assemblies, so a piston looks like the one that carries it.
void PistonMovement::LateFrame() {
  auto own = object().Get<engine::MeshRenderer>(), assembly = object().Parent()->Get<engine::MeshRenderer>();
  own->enabled = assembly->enabled;
  own->materials = assembly->materials;
}

}  // namespace game
