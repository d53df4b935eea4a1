#include "game/presentation/scenery/crowd.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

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
// In the order of the shader's poses.
constexpr std::string_view kCrowdClips[] = {"idle",         "applause",     "applause2", "celebration",
                                            "celebration2", "celebration3", "fists"};

int CheersOf(std::string_view parameter) { return parameter == CrowdSittingCheer::sittingCheering ? 4 : 6; }
}  // namespace

void CrowdAnimator::Play(std::string_view clip) {
  if (IsPlaying()) return;
  pose = int(std::ranges::find(kCrowdClips, clip) - std::begin(kCrowdClips));
  timeLeft = kClipSeconds;
}

void CrowdAnimator::SetInteger(std::string_view parameter, int value) {
  if (value < CheersOf(parameter)) Play(kCrowdClips[1 + value]);
}

void CrowdAnimator::Frame() {
  clock += engine::Clock::deltaTime;
  timeLeft = std::max(timeLeft - engine::Clock::deltaTime, 0.f);
  float raised = engine::SmoothStep(0, kRaiseSeconds, std::min(timeLeft, kClipSeconds - timeLeft));
  object().Get<engine::MeshRenderer>()->OwnMaterial().vectors["_Animation"] = {clock, float(pose),
                                                                               pose == 0 ? 0 : raised, 0};
}

void CrowdCheer::Started() {
  anim = object().Parent()->Get<CrowdAnimator>();
  auto box = anim->object().Get<engine::MeshRenderer>()->mesh->Bounds();
  object().localPosition = (box.min + box.max) * 0.5f;
  halfSize = (box.max - box.min) * 0.5f + 0.5f;  // The mesh doesn't hold their width.
  if (GMS::qualityLevel > 0) return;
  anim->SetEnabled(false);
  object().Destroy();
}

void CrowdCheer::Frame() {
  constexpr float kNear = 50;
  constexpr int kOdds = 1500;  // Each kind of cheer starts in one of that many frames.
  if (GMS::qualityLevel == 0) return;
  auto middle = object().Position();
  auto car = PlayerCar();
  bool isOn = car ? std::abs(middle.z - car->Position().z) < kNear
                  : anim->IsEnabled() || (GMS::isMultiPlayer && dynamic_cast<CrowdStandingCheer*>(this));
  isOn = isOn && GMS::myMainCamera && GMS::myMainCamera->Sees(middle, halfSize);
  if (isOn != anim->IsEnabled()) anim->SetEnabled(isOn);
  if (!isOn) return;
  int setAnimParameter = SceneryRandom::Range(0, kOdds);
  bool isCheer = setAnimParameter < CheersOf(parameter);
  if (std::exchange(onlyOnce, isCheer) || isCheer) anim->SetInteger(parameter, setAnimParameter);
}

void Audience::PhysicsStep() {
  constexpr auto names = std::span(kCrowdClips).first<6>();
  auto anim = object().Get<CrowdAnimator>();
  if (anim->IsPlaying()) return;
  int randomAnim = SceneryRandom::Range(0, int(names.size()));
  anim->Play(names[size_t(randomAnim)]);
}

}  // namespace game
