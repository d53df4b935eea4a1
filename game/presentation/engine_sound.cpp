#include "game/presentation/engine_sound.h"

#include <cmath>

#include "engine/core/clock.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/opponent/computer_controle_script.h"
#include "game/presentation/engine_loops.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
using namespace engine;

void EngineSound::Started() {
  isHeard = GMS::race || GMS::drive;
  if (object().GetInParents<ComputerControleScript>()) return SetEnabled(false);  // It has a ComputerAudio.
  for (auto* o = &object(); o && !car; o = o->Parent())
    for (auto& behaviour : o->GetAll<Behaviour>())
      if (!car && (car = dynamic_cast<const Drivetrain*>(behaviour.Get()))) body = *o;
}

SoundSource& EngineSound::Add(const std::string& clip) {
  auto& source = object().Add<SoundSource>();
  source.clip = Clip::Load(clip);
  source.group = "EngineVolume";
  source.loop = true;
  source.playOnStart = isHeard;
  source.spatial = 1;
  source.minDistance = 6, source.maxDistance = 160;
  source.rollOff = &GMS::soundRollOffCurve;
  source.volume = 0;
  return source;
}

// This is checked every frame, because a car gets its engine's figures only after it has been created.
void EngineSound::Choose(int newKind) {
  if (newKind == kind) return;
  kind = newKind;
  rpm = car->rpm;
  for (int isLoaded : {0, 1})
    for (int i = 0; i < 4; ++i) {
      auto& source = loops[isLoaded][i];
      if (!source) source = Add(EngineLoops::Name(kind, isLoaded, i));
      source->Stop();
      source->clip = Clip::Load(EngineLoops::Name(kind, isLoaded, i));
      if (!isHeard) continue;
      source->time = EngineLoops::AnyCycle(i);
      source->Play();
    }
  if (!turbo) turbo = Add("turbo");
  if (auto sounds = GameSounds::inst; sounds && !isHeard)
    sounds->startEngine->clip = Clip::Load(EngineLoops::Starter(kind));
}

void EngineSound::Frame() {
  if (!car) return;
  Choose(EngineLoops::Kind(car->numberCylinders, car->engineMaxRpm));
  if (!isHeard) return;
  float glide = Clamp01(Clock::deltaTime * 14);
  // Beyond the line `TPS` stays where it was, though the driver has lifted off.
  float throttle = car->accelerate && !car->held ? Clamp01(std::abs(car->TPS)) : 0;
  load += (throttle - load) * glide;
  rpm += (car->rpm - rpm) * glide;           // The needle may tremble from frame to frame, an engine can't.
  if (car->held) load = 0, rpm = car->idle;  // The results stop the car with a cut.
  auto mix = EngineLoops::Mix(rpm);
  float share = Clamp01(rpm / std::max(car->engineMaxRpm, 1.f));
  // When the results shrink the challenger's car away, its engine dies away with it.
  float full = volume * body->localScale.x;
  if (car == OpponentModel()) full /= 2;  // A challenger's engine doesn't drown the player's own.
  for (int isLoaded : {0, 1})
    for (int i = 0; i < 4; ++i) {
      auto& source = *loops[isLoaded][i];
      source.pitch = rpm / EngineLoops::kSpeeds[i];
      source.volume = full * mix[i] * (isLoaded ? load : 1 - load);
    }
  bool hasTurbo = car->compressionRatio < 9.5f;
  boost += (throttle * share - boost) * Clamp01(Clock::deltaTime * 3);
  turbo->mute = !hasTurbo;
  turbo->pitch = 0.35f + 0.75f * boost;
  turbo->volume = full * 0.22f * boost;
}

BEHAVIOUR(EngineSound)
}  // namespace game
