#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {

// The opponent's engine: loops for low and high revs, on and off the throttle, mixed by what the car does.
class ComputerAudio : public engine::Behaviour {
 public:
  enum EngineAudioOptions { Simple, FourChannel };
  enum Layer { kHighAccel, kHighDecel, kLowAccel, kLowDecel, kLayers };

  EngineAudioOptions engineSoundStyle = FourChannel;
  float pitchMultiplier = 1, lowPitchMin = 1, lowPitchMax = 6, highPitchMultiplier = 0.25f;
  float maxRolloffDistance = 50, dopplerLevel = 1;
  bool useDoppler = true;
  std::array<engine::Ref<engine::SoundSource>, kLayers> layers;  // Simple has only the first

  int Order() const override { return 20; }  // after the cars
  void Frame() override;

 private:
  engine::Ref<engine::Object> speaker;  // carries the layers while they play

  void StartSound();
  void Mix();
};

}  // namespace game
