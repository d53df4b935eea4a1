#include "game/state/startup/exploded_parts_script.h"

#include "engine/core/clock.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/state/startup/exploded_parts_manager.h"
#include "game/state/startup/start_game_script.h"

namespace game {
using engine::Clock;

void ExplodedPartsScript::ApplyExplodeOffset(float offset) {
  float share = engine::Clamp01(Clock::deltaTime * offset);
  object().localPosition = engine::Lerp(object().localPosition, home, share);
  object().localRotation = glm::slerp(object().localRotation, engine::Quat(1, 0, 0, 0), share);
}

void ExplodedPartsScript::Arrive() {
  hasArrived = true;
  object().localPosition = home;
  object().localRotation = {1, 0, 0, 0};
  for (auto& renderer : finished) renderer->enabled = true;
  StartGameScript::inst->PlayPartSound();
}

void ExplodedPartsScript::Frame() {
  constexpr float kNear = 0.001f;  // metres
  if (!hasArrived) {
    ApplyExplodeOffset(ExplodedPartsManager::inst->speed);
    if (glm::distance(object().localPosition, home) > kNear) return;
    Arrive();
  }
  time += Clock::deltaTime;
  float glow = StartGameScript::glowCurve.Evaluate(time);
  explodedMat->floats[MaterialPropertyCache::visibility] = glow;
  explodedMat->floats[MaterialPropertyCache::rimPower] = 3 - 3 * glow;
  explodedMat->floats[MaterialPropertyCache::dissolve] = time;  // It uncovers the finish below.
  if (!IsFinished()) return;
  for (auto& renderer : forming) renderer->enabled = false;
  SetEnabled(false);
}
}  // namespace game
