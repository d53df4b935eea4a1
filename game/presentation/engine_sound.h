#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
class Drivetrain;

// The engine of the car that it stands on, as its driver's and the opponent's ears know it: the loops of its
// kind, bent to its speed and blended by load, and the turbo of those that have one.
class EngineSound : public engine::Behaviour {
 public:
  engine::Setting<float> volume{this, "volume", 0.7f};
  int Order() const override { return 20; }  // after the cars
  void Started() override;
  void Frame() override;

 private:
  engine::SoundSource& Add(const std::string& clip);
  void Choose(int kind);
  const Drivetrain* car = nullptr;
  int kind = 0;
  float load = 0, boost = 0;
  engine::Ref<engine::SoundSource> loops[2][4], turbo;  // coasting and under load
};
}  // namespace game
