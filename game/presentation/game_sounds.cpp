#include "game/presentation/game_sounds.h"

#include "game/state/gms.h"

namespace game {
using namespace engine;

void GameSounds::Created() {
  inst = this;
  object().Persist();
}

void GameSounds::Started() { SetMixerVolume(); }

void GameSounds::SetMixerVolume() {
  GMS::SetVolume(false);
  GMS::soundsOn = GMS::soundVolume > 0.01f;
  SetMute(!GMS::soundsOn);
}

void GameSounds::SetMute(bool mute) {
  for (auto& source : object().GetAllInChildren<SoundSource>()) source->mute = mute;
}

void GameSounds::Play(const Source& source) {
  if (GMS::soundsOn && source) source->Play();
}

void GameSounds::ShiftSound(int gear) {
  Play(shiftSound);
  if (gear != 1) Play(turboDecompressingSound);
}

void GameSounds::NitroSound() {
  Play(nitroBurstSound);
  Play(nitroLoopSound);
}

void GameSounds::StopNitroSound() {
  if (!GMS::soundsOn || !nitroLoopSound || !nitroLoopSound->isPlaying()) return;
  nitroLoopSound->Stop();
  Play(nitroEndSound);
}

BEHAVIOUR(GameSounds, PlayerFinishSound)
}  // namespace game
