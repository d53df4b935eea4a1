#pragma once
#include "engine/core/behaviour.h"

namespace engine {
class Particles;
}

namespace game {

// Short effects that reward what the player did.
class InstantiateParticles : public engine::Behaviour {
 public:
  inline static engine::Ref<InstantiateParticles> inst;

  // One sparkle for all: a new one cuts the last one short.
  static void InstantiateShiftParticles(const engine::Object& at, engine::Color color);

  void Created() override { inst = this; }
  void Started() override;

 private:
  engine::Ref<engine::Particles> shiftParticles;
};

}  // namespace game
