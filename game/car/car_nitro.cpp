#include "game/car/car_nitro.h"

#include <algorithm>

#include "engine/graphics/particles.h"
#include "game/car/car_controle_script.h"
#include "game/car/race_time.h"
#include "game/hub/shared/gms_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarNitro)

void CarNitro::Started() {
  inst = this;
  bool onStrip = GMS::race || GMS::drive;
  for (auto& flame : engine::Object::FindAllByTag("Nitro Particles")) {
    engine::Object* root = flame.Get();
    while (root->Parent()) root = root->Parent();
    if (root->tag != GMS::playerTag) continue;
    if (onStrip)
      nitroList.push_back(flame);
    else
      flame->SetActive(false);
  }
  if (onStrip) X = nitroCapacity;
  if (GameSounds::inst && GameSounds::inst->nitroLoopSound)
    nitroStartVolume = GameSounds::inst->nitroLoopSound->volume;
}

void CarNitro::NitroActivated() {
  GameSounds::EntrySound();
  if (!GMS::race || !Race::canShift) return;
  if (nitroOn) {
    nitroOn = false;
    GameSounds::StopNitroSound();
    TakeNitroFromCar();
    ActivateOrDeactivateNitro(false);
  } else if (X > 0) {
    collectNitro = nitroOn = true;
    GameSounds::NitroSound();
    ActivateOrDeactivateNitro(true);
    Race::nitroUsed = true;
  }
}

void CarNitro::Frame() {
  if (!GMS::race) return;
  auto& sounds = GameSounds::inst;
  if (sounds && sounds->nitroLoopSound && sounds->nitroLoopSound->isPlaying())
    sounds->nitroLoopSound->volume = GMS::pause ? 0 : nitroStartVolume;

  if (X <= 0 && !onlyOnce) {
    onlyOnce = true;
    nitroOn = false;
    GameSounds::StopNitroSound();
    ActivateOrDeactivateNitro(false);
  }

  float time = RaceDeltaTime(), target = 0;
  if (nitroOn && X >= 0) {
    if (!CarControleScript::carScript->carFinish) X -= nitroDechargeRate * nitroRatio * time;
    X = std::clamp(X, 0.f, nitroCapacity);
    target = nitroPower * nitroRatio;
  } else if (collectNitro) {
    collectNitro = false;
    TakeNitroFromCar();
  }
  nitroAcceleration = engine::Lerp(nitroAcceleration, target, time * 3.6f);
}

void CarNitro::Disabled() {
  GameSounds::StopNitroSound();
  nitroOn = false;
  RefillNitroIfNeeded();
}

void CarNitro::RefillNitroIfNeeded() {
  X = nitroCapacity;
  TakeNitroFromCar();
}

void CarNitro::TakeNitroFromCar() {
  if (GMSPanel::inst) GMSPanel::inst->RefreshMaintenance();
}

void CarNitro::ActivateOrDeactivateNitro(bool activate) {
  for (size_t i = 0; i < nitroList.size() && i < 6; ++i) {
    if (!nitroList[i]) continue;
    if (auto flame = nitroList[i]->Get<engine::Particles>()) activate ? flame->Play() : flame->Stop();
  }
}

}  // namespace game
