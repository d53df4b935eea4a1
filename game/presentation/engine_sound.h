#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
class Drivetrain;

// The engine sound of the car that carries it: loops for its kind of engine, pitched by rpm and blended by
// load, and a turbo whistle for low-compression engines.
class EngineSound : public engine::Behaviour {
 public:
  engine::Setting<float> volume{this, "volume", 0.7f};
  int Order() const override { return 20; }  // It runs after the cars.
  void Started() override;
  void Frame() override;

 private:
  engine::SoundSource& Add(const std::string& clip);
  void Choose(int kind);
  const Drivetrain* car = nullptr;
  engine::Ref<engine::Object> body;  // The object of that car.
  int kind = 0;
  bool isHeard = false;  // Cars on show are quiet, but have their sounds ready.
  float rpm = 0, load = 0, boost = 0;
  engine::Ref<engine::SoundSource> loops[2][4], turbo;  // The loops for coasting, then those under load.
};
}  // namespace game
