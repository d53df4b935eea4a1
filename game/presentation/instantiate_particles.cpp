#include "game/presentation/instantiate_particles.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/gms_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
using engine::Color, engine::Object, engine::Particles, engine::Ref, engine::Vec2, engine::Vec3;
BEHAVIOUR(InstantiateParticles)

namespace {
// Returns where an object is seen, in canvas units from the lower left.
Vec3 ScreenPosition(Object& object) {
  if (!object.rectangle) {
    auto& camera = GMS::myMainCamera;  // It is switched off behind a popup, but keeps its view.
    return camera ? Vec3(Vec2(camera->WorldToScreen(object.Position())), 0) : Vec3(0);
  }
  Vec2 middle = engine::Interface::MiddleOf(object);
  return {middle.x, engine::Canvas::kSize.y - middle.y, 0};
}

Vec3 WayTo(Object& target, const Object& effect) {
  return ScreenPosition(target) - Vec3(Particles::OnCanvas(effect)[3]);
}

Ref<Object> Spawn(const char* path, Object& at, Object* parent = nullptr) {
  auto effect = engine::Templates::Create(path, parent);
  if (effect) effect->localPosition += WayTo(at, *effect);
  return effect;
}

void Replay(Object& effect, Object& at) {
  effect.localPosition += WayTo(at, effect);
  effect.SetActive(true);
  effect.Get<Particles>()->Play();
}

void Sparkle(const Ref<Object>& effect, Object& at, Color color) {
  if (!effect) return;
  effect->Get<Particles>()->color = color;
  Replay(*effect, at);
}
}  // namespace

void InstantiateParticles::Started() {
  for (auto* sparkle : {&shiftParticlesObject, &installParticlesObject}) {
    *sparkle = engine::Templates::Create("Particles/ShiftParticles", &object());
    (*sparkle)->SetPosition({0, 1000, 0});
  }
}

void InstantiateParticles::InstantiateShiftParticles(const Place& parent, Color color) {
  Sparkle(shiftParticlesObject, *parent, color);
}

void InstantiateParticles::InstantiateInstallParticles(const Place& parent, Color color) {
  Sparkle(installParticlesObject, *parent, color);
}

void InstantiateParticles::InstantiateStarParticles(const Place& parent) {
  Spawn("Particles/StarParticles", *parent, parent.Get());
}

void InstantiateParticles::InstantiateBoostParticles(const Place& parent) {
  if (!boostParticlesObject) boostParticlesObject = Spawn("Particles/BoostParticles", *parent, parent.Get());
  Replay(*boostParticlesObject, *parent);
}

void InstantiateParticles::InstantiateUpgradeBoughtParticles(const Place& parent) {
  Spawn("Particles/GarageUpgradeBoughtParticles", *parent);
}

void InstantiateParticles::InstantiateBoughtWithMedalParticles(const Place& parent, bool isGold) {
  InstantiateShiftParticles(parent, isGold ? Color(1, 0.92f, 0.016f) : Color());
  Spawn(isGold ? "Particles/BoughtWithGoldMedal" : "Particles/BoughtWithSilverMedal", *parent);
}

void InstantiateParticles::InstantiateZoneUnlockParticles(const Place& parent, Color color) {
  if (auto effect = Spawn("Particles/ZoneUnlockParticles", *parent))
    for (auto& part : effect->GetAllInChildren<Particles>()) part->color = color;
}

void InstantiateParticles::InstantiateRefreshGMS(const Place& parent) {
  Spawn("Particles/GMSRefreshParticles", *parent, parent.Get());
  GameSounds::RefreshSound();
  engine::Log::Info("Refreshing GMS Sound");
}

// ---------------------------------------------------------------- flights

void InstantiateParticles::InstantiateCurrencyParticles(const Place& start, const Place& parent) {
  StartFlight(currencyParticles, start, parent);
  engine::Log::Info("Currency Particles Sound");
}

void InstantiateParticles::InstantiateMVParticles(const Place& start, const Place& parent) {
  StartFlight(mvParticles, start, parent);
  engine::Log::Info("mv Particles Sound");
}

void InstantiateParticles::StartFlight(Place& effect, const Place& start, const Place& parent) {
  if (effect) effect->Destroy();  // Nothing would move it any more.
  effect = Spawn("Particles/CurrencyParticles", *start, parent.Get());
  GameSounds::RefreshSound();
  speed = 0;
}

// A flight whose target is missing ends at once.
void InstantiateParticles::Fly(Place& effect, const char* targetName) {
  if (!effect) return;
  speed += 0.5f;
  if (auto target = Object::FindByName(targetName)) {
    effect->localPosition +=
        WayTo(*target, *effect) * engine::Clamp01(engine::Clock::unscaledDeltaTime * speed);
    if (glm::length(WayTo(*target, *effect)) >= 0.1f) return;
  }
  effect->Destroy();
  effect = nullptr;
  speed = 0;
  Wait();
}

void InstantiateParticles::Wait() {
  auto bar = GMSPanel::inst;
  if (!bar) return;
  if (GMS::isMultiPlayer) {
    bar->RefreshRankingEffect();
    bar->RefreshGlobalRanking();
  } else {
    bar->RefreshCurrencyEffect();
    bar->RefreshPlayer();
  }
}

void InstantiateParticles::Frame() {
  // While time stands still, a sparkle would hang over the pause menu.
  if (GMS::pause) shiftParticlesObject->Get<Particles>()->Stop(true);
  Fly(currencyParticles, "CurrencyPanel");
  Fly(mvParticles, "RankingPanel");
}
}  // namespace game
