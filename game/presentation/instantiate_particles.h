#pragma once
#include "engine/core/behaviour.h"
#include "engine/core/math.h"

namespace game {
// Short effects that reward what the player does, at the control where it happened:
// InstantiateParticles::InstantiateShiftParticles(priceText->object(), colour).
class InstantiateParticles : public engine::Behaviour {
 public:
  using Place = engine::Ref<engine::Object>;

  static void InstantiateShiftParticles(const Place& parent,
                                        engine::Color color);  // a sparkle, the commonest one
  static void InstantiateInstallParticles(const Place& parent,
                                          engine::Color color);  // a second one, for the model
  static void InstantiateStarParticles(const Place& parent);
  static void InstantiateBoostParticles(const Place& parent);
  static void InstantiateUpgradeBoughtParticles(const Place& parent);
  static void InstantiateBoughtWithMedalParticles(const Place& parent, bool isGold);
  static void InstantiateZoneUnlockParticles(const Place& parent, engine::Color color);
  static void InstantiateRefreshGMS(const Place& parent);

  // These fly to the top bar, which then counts them in.
  static void InstantiateCurrencyParticles(const Place& start);
  static void InstantiateMVParticles(const Place& start);

  void Frame() override;

 private:
  struct Flight {
    const char* target;
    engine::Ref<engine::Object> effect;
    float speed;
  };
  static Place Show(const char* name, const Place& at);
  static void Sparkle(Place& effect, const Place& parent, engine::Color color);
  static void Start(Flight& flight, const Place& start);
  static bool Fly(Flight& flight);

  inline static engine::Ref<engine::Object> sparkle, installBurst, boost;
  inline static Flight currency{"CurrencyPanel", {}, 0}, points{"RankingPanel", {}, 0};
};
}  // namespace game
