#pragma once
#include "engine/core/behaviour.h"
#include "engine/core/math.h"

namespace game {
// Short effects that reward what the player does, shown at the control where it happened:
// InstantiateParticles::inst->InstantiateShiftParticles(priceText->object(), color). Every scene has one.
class InstantiateParticles : public engine::Behaviour {
 public:
  using Place = engine::Ref<engine::Object>;
  inline static engine::Ref<InstantiateParticles> inst;

  // The sparkle is one reused object, so a new one cuts the last one short.
  void InstantiateShiftParticles(const Place& parent, engine::Color color);
  // The garage's model has a sparkle of its own, which plays together with the first.
  void InstantiateInstallParticles(const Place& parent, engine::Color color);
  void InstantiateStarParticles(const Place& parent);
  void InstantiateBoostParticles(const Place& parent);
  void InstantiateUpgradeBoughtParticles(const Place& parent);
  void InstantiateBoughtWithMedalParticles(const Place& parent, bool isGold);
  void InstantiateZoneUnlockParticles(const Place& parent, engine::Color color);
  void InstantiateRefreshGMS(const Place& parent);

  // Coins and ranked points fly from `start` to the top bar, which then counts them in.
  void InstantiateCurrencyParticles(const Place& start, const Place& parent = TopBar());
  void InstantiateMVParticles(const Place& start, const Place& parent = TopBar());

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;

 private:
  static Place TopBar() { return engine::Object::FindByName("GMSMainSubPanel"); }
  void StartFlight(Place& effect, const Place& start, const Place& parent);
  void Fly(Place& effect, const char* targetName);
  static void Wait();  // Refreshes the top bar after an arrival.

  Place shiftParticlesObject, installParticlesObject, boostParticlesObject;
  Place currencyParticles, mvParticles;  // These are set while they fly.
  float speed = 0;                       // The share of the remaining way that a flight covers per second.
};
}  // namespace game
