#include "game/race/instantiate_spoiler.h"

#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "game/car/drivetrain.h"
#include "game/constants.h"
#include "game/models/car_model.h"
#include "game/models/wheel.h"

namespace game {
namespace {
struct Spec {
  float mass, angle, span, height, thickness = 0.02f;
};
Spec Of(int spoiler) {
  if (spoiler == 0) return {0, 0, 0, 0, 0};
  if (spoiler < 0 || spoiler > kCatalogueItems) return {0, 0, 1, 0.25f, 1};
  auto& wing = Wing::Of(spoiler);
  return {wing.mass, wing.angle, wing.span, wing.height};
}

// The height of the body's top there, from the mount; glass counts as a hole.
float TopAt(engine::Object& car, float x, float z) {
  constexpr float kAbove = 2, kRay = 5;
  auto place = car.Find("CarBodyWithWheels/CarBody/SpoilerPosition");
  float met = MeetBody(car, place->PointToWorld({x, kAbove, z}), place->Up() * -kRay);
  return kAbove - kRay * met;
}

constexpr float kStep = 0.02f;

// The middle of a spoiler's outermost foot, to the side and forward from its own place.
engine::Vec2 FootOf(engine::Object& spoiler) {
  auto feet = spoiler.Find("Stilts")->Get<engine::MeshRenderer>()->mesh->Bounds();
  return {feet.max.x, (feet.min.z + feet.max.z) * 0.5f};
}

constexpr float kWidest = 1.1f;
bool IsBody(engine::Object& car, float x, float z) { return TopAt(car, x, z) > -0.08f; }

// How far the body reaches from the middle of the car, that far forward from the mount.
float RoomBeside(engine::Object& car, float z) {
  float x = kWidest;
  while (x > kStep && !IsBody(car, x, z)) x -= kStep;
  return x;
}

// Whether it reaches as far as x. The first look mostly tells.
bool HasRoom(engine::Object& car, float x, float z) {
  while (x < kWidest && !IsBody(car, x, z)) x += kStep;
  return x < kWidest;
}

// Slides from the mount along the top of the body, and stops at glass or where a foot would leave the body.
engine::Vec3 SlideAlong(engine::Object& car, engine::Object& spoiler, float wanted) {
  constexpr float kDeepest = -0.06f, kAside = 0.03f;  // A fin may run along the middle.
  engine::Vec2 foot = FootOf(spoiler) * engine::Vec2(spoiler.localScale.x, spoiler.localScale.z);
  engine::Vec3 reached(0);
  for (int i = 1; reached.z != wanted; ++i) {
    float z = std::copysign(std::min(kStep * float(i), std::abs(wanted)), wanted), y = TopAt(car, kAside, z);
    if (!(y > kDeepest) || !HasRoom(car, foot.x - kStep * 0.5f, z + foot.y)) break;
    reached = {0, y, z};
  }
  return reached;
}

// Lays a pattern on the spoiler as it lies on the body below. Its height above the body doesn't count.
void ContinuePattern(engine::Object& car, engine::Object& spoiler, engine::Vec3 below) {
  using engine::Vec3;
  auto& renderer = *spoiler.Get<engine::MeshRenderer>();
  auto& body = car.Find("CarBodyWithWheels/CarBody")->Get<engine::MeshRenderer>()->materials[0]->vectors;
  const engine::Vec4 ends = body.at("_Body"), sides = body.at("_Body2");
  const auto wing = renderer.mesh->Bounds();
  const Vec3 middle(0, (wing.min.y + wing.max.y) * 0.5f, 0),
      scale = spoiler.localScale * spoiler.Parent()->localScale;
  auto onSpoiler = [&](Vec3 onBody) { return (onBody - below) / scale + middle; };
  Vec3 low = onSpoiler({0, ends.z, ends.x}), high = onSpoiler({sides.x, ends.w, ends.y});
  auto& vectors = renderer.OwnMaterial().vectors;
  vectors["_Body"] = {std::min(low.z, wing.min.z), high.z, low.y, high.y};
  vectors["_Body2"] = {high.x, 0, 0, 0};
}
}  // namespace

float InstantiateSpoiler::SpoilerAngle(int spoiler) { return Of(spoiler).angle; }
float InstantiateSpoiler::SpoilerWingSpan(int spoiler) { return Of(spoiler).span; }
float InstantiateSpoiler::SpoilerThickness(int spoiler) { return Of(spoiler).thickness; }
float InstantiateSpoiler::SpoilerHeight(int spoiler) { return Of(spoiler).height; }
float InstantiateSpoiler::SpoilerBaseMass(int spoiler) { return Of(spoiler).mass; }

float InstantiateSpoiler::SpoilerBaseWeight(int spoiler) {
  Spec s = Of(spoiler);
  return engine::RoundHalfEven(s.mass + s.span * s.height * s.thickness * 0.5f * 1500.f);
}

float InstantiateSpoiler::SpoilerLiftCoefficient(int spoiler) {
  return SpoilerAngle(spoiler) * 0.0174533f * -6.2832f;
}

void InstantiateSpoiler::SpoilerSpecs(int spoiler, float scaleOffset, Drivetrain& model) {
  float size = scaleOffset + 1;
  model.spoilerMass = SpoilerBaseWeight(spoiler) * size;
  model.spoilerLiftArea = SpoilerWingSpan(spoiler) * SpoilerThickness(spoiler) * size;
  model.spoilerLiftCoefficient = SpoilerLiftCoefficient(spoiler);
}

engine::Ref<engine::Object> InstantiateSpoiler::Mount(engine::Object& car, int spoiler) {
  auto place = car.Find("CarBodyWithWheels/CarBody/SpoilerPosition");
  if (!place) return nullptr;
  while (!place->Children().empty()) place->Children().front()->DestroyNow();
  if (auto lip = car.Find("CarBodyWithWheels/CarBody/Lip")) lip->SetActive(spoiler < 1);
  return spoiler < 1 ? nullptr
                     : engine::Templates::Create("Spoilers/Spoiler" + std::to_string(spoiler), place.Get());
}

void InstantiateSpoiler::Fit(engine::Object& car, engine::Object& spoiler, float chassisWidth,
                             const SpoilerPosition& position) {
  constexpr float kSunk = 0.05f;  // the stilts reach into the body, which curves away below them
  float usual = chassisWidth / startSize, scale = usual + position.spoilerScaleValue,
        lift = position.spoilerOffSetYValue;
  // A wide spoiler or a narrow body would leave its feet in the air.
  engine::Vec2 foot = FootOf(spoiler);
  spoiler.localScale = {std::min(scale, RoomBeside(car, foot.y * usual) / foot.x), scale, scale};
  engine::Vec3 below = SlideAlong(car, spoiler, position.spoilerOffSetZValue);
  spoiler.localPosition = below + engine::Vec3(0, lift, 0);
  ContinuePattern(car, spoiler, spoiler.Parent()->localPosition + below);
  auto stilts = spoiler.Find("Stilts");
  stilts->SetActive(lift > 0);
  stilts->localPosition.y = 0.02f;
  stilts->localScale.y = (std::max(lift, 0.f) + kSunk) / scale + stilts->localPosition.y;
}

engine::Vec2 InstantiateSpoiler::Reach(engine::Object& car, engine::Object& spoiler) {
  constexpr float kMost = 0.5f;
  return {SlideAlong(car, spoiler, -kMost).z, SlideAlong(car, spoiler, kMost).z};
}

}  // namespace game
