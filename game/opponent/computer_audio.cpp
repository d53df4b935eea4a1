#include "game/opponent/computer_audio.h"

#include <cmath>

#include "engine/core/curve.h"
#include "game/opponent/computer_controle_script.h"
#include "game/presentation/engine_loops.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(ComputerAudio)

namespace {
// A square law that begins at half, so that a car beside the camera doesn't drown the player's own engine.
const engine::Curve kRollOff({{0, 0.5f, -1, -1}, {1, 0, 0, 0}});

bool IsHighLayer(int layer) { return layer < ComputerAudio::kLowAccel; }
bool IsThrottleLayer(int layer) { return layer % 2 == 0; }
float EaseOut(float share) { return 1 - (1 - share) * (1 - share); }
}  // namespace

void ComputerAudio::Frame() {
  if (speaker && GMS::pause) speaker->DestroyNow();
  if (!speaker && !GMS::pause) StartSound();
  if (speaker && GMS::race) Mix();  // Elsewhere the layers stay at volume 0.
}

void ComputerAudio::StartSound() {
  auto& car = *object().Get<ComputerControleScript>();
  int kind = EngineLoops::Kind(car.numberCylinders, car.engineMaxRpm);
  speaker = engine::Object::Create("ComputerAudio", &object());
  for (int layer = 0; layer < (engineSoundStyle == Simple ? 1 : kLayers); ++layer) {
    auto& source = speaker->Add<engine::SoundSource>();
    int speed = IsHighLayer(layer) ? EngineLoops::kTwoOctavesUp : 0;
    source.clip = engine::Clip::Load(EngineLoops::Name(kind, IsThrottleLayer(layer), speed));
    source.group = "EngineVolume";
    source.loop = true;
    source.volume = 0;
    source.spatial = 1;
    source.doppler = 0;
    source.minDistance = 5;
    source.maxDistance = maxRolloffDistance;
    source.rollOff = &kRollOff;
    source.time = EngineLoops::AnyCycle(speed);
    source.Play();
    layers[layer] = source;
  }
}

void ComputerAudio::Mix() {
  auto& car = *object().Get<ComputerControleScript>();
  float revs = car.rpm / car.engineMaxRpm, throttle = std::abs(car.TPS);
  float pitch = engine::Lerp(lowPitchMin, lowPitchMax, revs) * pitchMultiplier;
  float high = engine::Clamp01((revs - 0.2f) / (0.8f - 0.2f));
  float size = object().localScale.x;  // When the results shrink the car away, its engine dies away with it.
  for (int layer = 0; layer < kLayers && layers[layer]; ++layer) {
    auto& source = *layers[layer];
    source.pitch = IsHighLayer(layer) ? pitch * highPitchMultiplier : pitch;
    source.doppler = useDoppler ? dopplerLevel : 0;
    source.volume = size;
    if (engineSoundStyle == Simple) continue;
    source.priority = engine::SoundSource::kLowestPriority;
    source.volume *= EaseOut(IsHighLayer(layer) ? high : 1 - high) *
                     EaseOut(IsThrottleLayer(layer) ? throttle : 1 - throttle);
  }
}

}  // namespace game
