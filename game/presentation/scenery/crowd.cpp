#include "game/presentation/scenery/crowd.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "game/car/cars_in_play.h"
#include "game/presentation/scenery/scenery_random.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CrowdAnimator)
BEHAVIOUR(CrowdSittingCheer)
BEHAVIOUR(CrowdStandingCheer)
BEHAVIOUR(Audience)

namespace {
constexpr float kClipSeconds = 3, kRaiseSeconds = 0.35f;
}

void CrowdAnimator::Play(Pose newPose) {
  if (IsPlaying()) return;
  pose = newPose;
  timeLeft = kClipSeconds;
}

void CrowdAnimator::Frame() {
  clock += engine::Clock::deltaTime;
  timeLeft = std::max(timeLeft - engine::Clock::deltaTime, 0.f);
  float raised = engine::SmoothStep(0, kRaiseSeconds, std::min(timeLeft, kClipSeconds - timeLeft));
  object().Get<engine::MeshRenderer>()->OwnMaterial().vectors["_Animation"] = {clock, float(pose),
                                                                               pose == kIdle ? 0 : raised, 0};
}

void CrowdCheer::Started() {
  anim = object().Parent()->Get<CrowdAnimator>();
  auto box = anim->object().Get<engine::MeshRenderer>()->mesh->Bounds();
  object().localPosition = (box.min + box.max) * 0.5f;
  halfSize = (box.max - box.min) * 0.5f + 2.f;  // The mesh holds only their feet.
  if (GMS::qualityLevel > 0) return;
  anim->SetEnabled(false);
  object().Destroy();
}

void CrowdCheer::Frame() {
  constexpr float kNear = 50;
  constexpr int kOdds = 1500;  // against each kind of cheer in a frame
  if (GMS::qualityLevel == 0) return;
  auto middle = object().Position();
  auto car = PlayerCar();
  bool isOn = car ? std::abs(middle.z - car->Position().z) < kNear
                  : anim->IsEnabled() || (GMS::isMultiPlayer && dynamic_cast<CrowdStandingCheer*>(this));
  isOn = isOn && GMS::myMainCamera && GMS::myMainCamera->Sees(middle, halfSize);
  if (isOn != anim->IsEnabled()) anim->SetEnabled(isOn);
  if (!isOn) return;
  if (int draw = SceneryRandom::Range(0, kOdds); draw < cheers)
    anim->Play(CrowdAnimator::Pose(CrowdAnimator::kApplause + draw));
}

void Audience::PhysicsStep() {
  auto anim = object().Get<CrowdAnimator>();
  if (!anim->IsPlaying()) anim->Play(CrowdAnimator::Pose(SceneryRandom::Range(0, CrowdAnimator::kJump + 1)));
}

}  // namespace game
