#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Mounts the spoiler of the player's car, and knows what every spoiler is made like.
class InstantiateSpoiler : public engine::Behaviour {
 public:
  // By spoiler: 0 none, 1..60.
  static float SpoilerAngle(int spoiler);  // degrees
  static float SpoilerWingSpan(int spoiler);
  static float SpoilerThickness(int spoiler);
  static float SpoilerHeight(int spoiler);    // m
  static float SpoilerBaseMass(int spoiler);  // kg, of its supports
  static float SpoilerBaseWeight(int spoiler);
  static float SpoilerLiftCoefficient(int spoiler);

  // Puts one on a car, in proportion to the car's width; empty for 0.
  static engine::Ref<engine::Object> Mount(engine::Object& car, int spoiler, float chassisWidth,
                                           float scaleOffset);
};

}  // namespace game
