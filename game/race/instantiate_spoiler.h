#pragma once
#include "engine/core/object.h"
#include "game/records/car_look.h"

namespace game {
class Drivetrain;

// Mounts spoilers on cars and holds the specifications of every spoiler.
struct InstantiateSpoiler {
  static constexpr float startSize = 1.6f;  // The models are made for a car of this width, in metres.
  inline static engine::Ref<engine::Object> playerSpoiler;  // of the player's car; empty without one

  // By spoiler: 0 none, 1..60.
  static float SpoilerAngle(int spoiler);  // degrees
  static float SpoilerWingSpan(int spoiler);
  static float SpoilerThickness(int spoiler);
  static float SpoilerHeight(int spoiler);    // m
  static float SpoilerBaseMass(int spoiler);  // kg, of its supports
  static float SpoilerBaseWeight(int spoiler);
  static float SpoilerLiftCoefficient(int spoiler);
  // Writes the mass and the lift of a player's spoiler into the model of his car.
  static void SpoilerSpecs(int spoiler, float scaleOffset, Drivetrain& model);

  // Replaces the car's spoiler and returns the new one. Number 0 removes it.
  static engine::Ref<engine::Object> Mount(engine::Object& car, int spoiler);
  // Scales the spoiler to the car's width and sets it on the body, as near as it can to the wanted position.
  static void Fit(engine::Object& car, engine::Object& spoiler, float chassisWidth,
                  const SpoilerPosition& position);
  // How far back (x, below 0) and forward (y) the fitted spoiler can be moved on that car; m.
  static engine::Vec2 Reach(engine::Object& car, engine::Object& spoiler);
};

}  // namespace game
