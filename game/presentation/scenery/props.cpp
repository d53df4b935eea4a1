#include "game/presentation/scenery/props.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "engine/ui/widgets.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/presentation/scenery/scenery_random.h"
#include "game/race/race.h"
#include "game/race/race_solo.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(LigthTubes)
BEHAVIOUR(Tree)
BEHAVIOUR(BobbingBoat)
BEHAVIOUR(Tangage)
BEHAVIOUR(RotationEffect)
BEHAVIOUR(Eolienne)
BEHAVIOUR(Arrow)
BEHAVIOUR(CarsParked)
BEHAVIOUR(WalkForward)
BEHAVIOUR(MoveForward)
BEHAVIOUR(TV_Screen)
BEHAVIOUR(AnimatedMesh)
BEHAVIOUR(GPU_Instancing_Color)

using engine::Clock, engine::Color, engine::MeshRenderer, engine::Object, engine::Vec3;

namespace {
// Pitches and rolls with the waves and keeps the heading.
void Rock(Object& object, float degrees) {
  double t = Clock::time;
  object.SetLocalEuler({degrees * std::sin(t), object.LocalEuler().y, degrees * std::sin(0.8 * t)});
}

void Turn(Object& object, Vec3 degrees) {
  object.localRotation = glm::normalize(object.localRotation * engine::Euler(degrees));
}
}  // namespace

void LigthTubes::Started() {
  static constexpr struct {
    const char* name;
    Color color;
    float strength;
  } kTints[] = {{"Blue", {0, 0.63f, 0.75f, 0.55f}, 2.6f},
                {"Green", {0.17f, 0.75f, 0, 0.21f}, 4.9f},
                {"Pink", {0.75f, 0, 0.46f, 0.07f}, 5.9f}};
  randSpeed = float(SceneryRandom::Range(20, 40));
  randPosition = float(SceneryRandom::Range(1, 360));
  for (auto& [name, color, s] : kTints) {
    if (object().Parent()->name.find(name) == std::string::npos) continue;
    object().Get<MeshRenderer>()->OwnMaterial().colors[MaterialPropertyCache::color] =
        color * Color(s, s, s, s);
    break;
  }
}

void LigthTubes::Frame() {
  auto round = float(std::fmod(Clock::time * randSpeed + randPosition, 360));
  object().SetRotation(engine::Euler({0, 180 - std::abs(round - 180), 30}));
}

void Tree::Frame() {
  constexpr float kShownScale = 1.06f;
  if (auto anim = object().Get<engine::Animator>()) {
    anim->SetBool("Show", GMS::race && Race::tree);
    object().localScale = Vec3(engine::Lerp(1.f, kShownScale, anim->Shown()));
  }
  // A solo challenge has no start lights to wait for; there it goes when the car moves off.
  if (GMS::race ? Race::christmasEnded || Race::falseStart : RaceSolo::startChallenge) object().Destroy();
}

void BobbingBoat::Frame() { Rock(object(), 5); }

void Tangage::Frame() {
  object().localPosition.y = float(std::cos(Clock::time)) * 0.06f - kDraught;
  Rock(object(), 2);
}

void RotationEffect::Frame() {
  float& angle = newRot[*myAxis];
  angle = std::fmod(angle + rotationSpeed * Clock::deltaTime, 360.f);
  object().SetLocalEuler(newRot);
}

void Eolienne::Frame() { Turn(object(), {0, 0, 10 * Clock::deltaTime}); }

void Arrow::Frame() { Turn(object(), {0, 1, 0}); }

void CarsParked::Frame() {
  auto car = PlayerCar();
  bool isAcross = SpeedBlur::isBlurring && std::abs(CameraMask::currentDot) < threshold;
  bool isOnRight =
      isAcross && car && GMS::myMainCamera && GMS::myMainCamera->object().Position().x > car->Position().x;
  if (leftSideCars) GMS::SetActiveSafe(leftSideCars, !isAcross || isOnRight);
  if (rightSideCars) GMS::SetActiveSafe(rightSideCars, !isOnRight);
}

void WalkForward::Started() {
  if (GMS::qualityLevel == 0) return object().Destroy();
  startPos = object().localPosition;
}

void WalkForward::Frame() {
  constexpr float kPace = 0.9f;  // m/s
  Vec3& newPos = object().localPosition;
  newPos += object().Forward() * (Clock::deltaTime * kPace);
  if (loopPosition && glm::distance(newPos, startPos) > float(*loopDistance)) newPos = startPos;
}

void MoveForward::Started() {
  target = Object::FindByName("Runner");
  farDistance = SceneryRandom::Range(80, 120);
  speed = SceneryRandom::Range(27.f, 34.f);
  PlaceAhead();
}

void MoveForward::PlaceAhead() {
  int randomPosX = SceneryRandom::Range(0, 2);
  object().SetPosition({kLanes[randomPosX], object().Position().y, RunnerZ() + float(farDistance)});
}

void MoveForward::Frame() {
  if (object().Position().z < RunnerZ() - float(farDistance)) {
    PlaceAhead();
    farDistance = SceneryRandom::Range(200, 250);
  }
  object().SetPosition(object().Position() + object().Forward() * (speed * Clock::deltaTime));
}

engine::Sequence TV_Screen::Alternate() {
  for (;;) {
    co_await engine::Seconds(6);
    auto& material = *object().Get<MeshRenderer>()->materials[0];
    for (std::string texture : {MaterialPropertyCache::mainTex, "_EmissionMap"}) {
      float v = material.vectors[texture + "_ST"].w;
      material.SetTextureOffset(texture, {0, std::fmod(v + 0.5f, 1.f)});
    }
  }
}

void AnimatedMesh::Frame() {
  if (meshCache.size() < 2) return;
  meshNumber = (meshNumber + 1) % (meshCache.size() - 1);
  object().Get<MeshRenderer>()->mesh = meshCache[meshNumber];
}

void GPU_Instancing_Color::Started() {
  static constexpr Color kColors[] = {{0.2f, 0.2f, 0.2f}, {0.5f, 0.5f, 0.5f}, {1, 1, 1},
                                      {0, 0.45f, 0.7f},   {0.8f, 0.3f, 0},    {0.4f, 0.5f, 0.4f},
                                      {0.75f, 0, 0.1f}};
  object().Get<MeshRenderer>()->OwnMaterial().colors[MaterialPropertyCache::color] =
      kColors[SceneryRandom::Range(0, int(std::size(kColors)))];
}

}  // namespace game
