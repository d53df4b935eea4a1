#include "game/presentation/instantiate_particles.h"

#include "engine/core/clock.h"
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
// Canvas units from the lower left, where effects over the interface are at home.
Vec3 PlaceOf(Object& object) {
  if (!object.rectangle) {
    auto& camera = GMS::myMainCamera;  // it is switched off behind a dialog, but keeps its view
    return camera ? Vec3(Vec2(camera->WorldToScreen(object.Position())), 0) : Vec3(0);
  }
  Vec2 middle = engine::Interface::MiddleOf(object);
  return {middle.x, engine::Canvas::kSize.y - middle.y, 0};
}

void PlayAt(Object& effect, Object& at) {
  effect.localPosition = PlaceOf(at);
  effect.Get<Particles>()->Play();
}

void RefreshSound() { GameSounds::RefreshSound(); }
}  // namespace

Ref<Object> InstantiateParticles::Show(const char* name, const Place& at) {
  auto effect = engine::Templates::Create(std::string("Particles/") + name);
  if (effect) effect->localPosition = PlaceOf(*at);
  return effect;
}

// The effect is reused, so a new sparkle cuts the last one short.
void InstantiateParticles::Sparkle(Place& effect, const Place& parent, Color color) {
  if (!effect) effect = Show("ShiftParticles", parent);
  if (!effect) return;
  effect->Get<Particles>()->color = color;
  PlayAt(*effect, *parent);
}

void InstantiateParticles::InstantiateShiftParticles(const Place& parent, Color color) {
  Sparkle(sparkle, parent, color);
}

void InstantiateParticles::InstantiateInstallParticles(const Place& parent, Color color) {
  Sparkle(installBurst, parent, color);
}

void InstantiateParticles::InstantiateBoostParticles(const Place& parent) {
  if (!boost) boost = Show("BoostParticles", parent);
  if (boost) PlayAt(*boost, *parent);
}

void InstantiateParticles::InstantiateStarParticles(const Place& parent) { Show("StarParticles", parent); }

void InstantiateParticles::InstantiateUpgradeBoughtParticles(const Place& parent) {
  Show("GarageUpgradeBoughtParticles", parent);
}

void InstantiateParticles::InstantiateBoughtWithMedalParticles(const Place& parent, bool isGold) {
  InstantiateShiftParticles(parent, isGold ? Color(1, 0.92f, 0.016f) : Color());
  Show(isGold ? "BoughtWithGoldMedal" : "BoughtWithSilverMedal", parent);
}

void InstantiateParticles::InstantiateZoneUnlockParticles(const Place& parent, Color color) {
  if (auto effect = Show("ZoneUnlockParticles", parent))
    for (auto& part : effect->GetAllInChildren<Particles>()) part->color = color;
}

void InstantiateParticles::InstantiateRefreshGMS(const Place& parent) {
  Show("GMSRefreshParticles", parent);
  RefreshSound();
}

// ---------------------------------------------------------------- flights

void InstantiateParticles::InstantiateCurrencyParticles(const Place& start) { Start(currency, start); }
void InstantiateParticles::InstantiateMVParticles(const Place& start) { Start(points, start); }

void InstantiateParticles::Start(Flight& flight, const Place& start) {
  if (flight.effect) flight.effect->Destroy();
  flight.effect = Show("CurrencyParticles", start);
  flight.speed = 0;
  RefreshSound();
}

// Faster and faster; true on the frame in which it arrives.
bool InstantiateParticles::Fly(Flight& flight) {
  if (!flight.effect) return false;
  auto target = Object::FindByName(flight.target);
  auto& place = flight.effect->localPosition;
  Vec3 end = target ? PlaceOf(*target) : place;
  flight.speed += 30 * engine::Clock::unscaledDeltaTime;
  place = engine::Lerp(place, end, flight.speed * engine::Clock::unscaledDeltaTime);
  if (glm::distance(place, end) >= 0.1f) return false;
  flight.effect->Destroy();
  flight.effect = nullptr;
  return true;
}

void InstantiateParticles::Frame() {
  if (GMS::pause && sparkle) sparkle->Get<Particles>()->Stop(true);  // it would hang over the menu
  bool hasArrived = Fly(currency);
  hasArrived = Fly(points) || hasArrived;
  auto bar = GMSPanel::inst;
  if (!hasArrived || !bar) return;
  if (GMS::isMultiPlayer) {
    bar->RefreshRankingEffect();
    bar->RefreshGlobalRanking();
  } else {
    bar->RefreshCurrencyEffect();
    bar->RefreshPlayer();
    bar->RefreshCurrency();
  }
}
}  // namespace game
