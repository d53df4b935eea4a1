#include "game/car/car_nitro.h"

#include <algorithm>
#include <utility>

#include "engine/graphics/particles.h"
#include "game/car/car_controle_script.h"
#include "game/car/race_time.h"
#include "game/hub/shared/gms_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarNitro)

NitroFlames::NitroFlames(const engine::Object& car) {
  constexpr size_t kMost = 6;
  for (auto& flame : car.GetAllInChildren<engine::Particles>())
    if (flame->object().tag == "Nitro Particles" && nitroList.size() < kMost) nitroList.push_back(flame);
}

void NitroFlames::ActivateOrDeactivateNitro(bool activate) {
  for (auto& flame : nitroList)
    if (flame) PlayOrStopNitro(*flame, activate);
}

void NitroFlames::PlayOrStopNitro(engine::Particles& flame, bool play) { play ? flame.Play() : flame.Stop(); }

void NitroFlames::Hide() {
  for (auto& flame : nitroList) flame->object().SetActive(false);
}

void CarNitro::Started() {
  inst = this;
  flames = NitroFlames(object());
  if (GMS::race || GMS::drive)
    X = nitroCapacity;
  else
    flames.Hide();
  if (GameSounds::inst && GameSounds::inst->nitroLoopSound)
    nitroStartVolume = GameSounds::inst->nitroLoopSound->volume;
}

void CarNitro::Switch(bool isOn) {
  OwnTank().isOn = isOn;
  isOn ? GameSounds::NitroSound() : GameSounds::StopNitroSound();
  ShowFlames(isOn);
}

void CarNitro::NitroActivated() {
  GameSounds::EntrySound();
  if (!GMS::race || !Race::canShift) return;
  if (OwnTank().isOn) {
    Switch(false);
    TakeNitroFromCar();
  } else if (X > 0 && !Race::IsOverFor(*CarControleScript::carScript)) {
    Switch(true);
    collectNitro = Race::nitroUsed = true;
  }
}

void CarNitro::Frame() {
  if (!GMS::race) return;
  auto& sounds = GameSounds::inst;
  if (sounds && sounds->nitroLoopSound && sounds->nitroLoopSound->isPlaying())
    sounds->nitroLoopSound->volume = GMS::pause ? 0 : nitroStartVolume;

  if (X <= 0 && !std::exchange(onlyOnce, true)) Switch(false);

  Tank tank = OwnTank();
  float time = RaceDeltaTime(), target = 0;
  if (tank.isOn && X >= 0) {
    if (!CarControleScript::carScript->carFinish) X -= nitroDechargeRate * nitroRatio * time;
    X = std::clamp(X, 0.f, tank.capacity);
    target = tank.power * nitroRatio;
  } else if (collectNitro) {
    collectNitro = false;
    TakeNitroFromCar();
  }
  nitroAcceleration = engine::Lerp(nitroAcceleration, target, time * 3.6f);
}

void CarNitro::Disabled() {
  GameSounds::EndCarSounds();
  OwnTank().isOn = false;
  RefillNitroIfNeeded();
}

void CarNitro::RefillNitroIfNeeded() {
  X = OwnTank().capacity;
  TakeNitroFromCar();
}

void CarNitro::TakeNitroFromCar() {
  if (GMSPanel::inst) GMSPanel::inst->RefreshMaintenance();
}

}  // namespace game
