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
  if (!inst) return;
  GMS::SetVolume(false);
  GMS::soundsOn ? UnMuteSound() : MuteSound();
}

void GameSounds::SetMute(bool mute) {
  if (!inst) return;
  for (auto& source : inst->object().GetAllInChildren<SoundSource>()) source->mute = mute;
}

void GameSounds::Play(Source GameSounds::*sound) {
  if (!inst || !GMS::soundsOn) return;
  if (auto& source = (*inst).*sound) source->Play();
}

void GameSounds::ShiftSound(int gear) {
  Play(&GameSounds::shiftSound);
  if (gear != 1) Play(&GameSounds::turboDecompressingSound);
}

void GameSounds::NitroSound() {
  Play(&GameSounds::nitroBurstSound);
  Play(&GameSounds::nitroLoopSound);
}

void GameSounds::StopNitroSound() {
  if (!inst || !inst->nitroLoopSound || !inst->nitroLoopSound->isPlaying()) return;
  inst->nitroLoopSound->Stop();
  Play(&GameSounds::nitroEndSound);
}

void GameSounds::EndCarSounds() {
  if (!inst) return;
  for (auto& source : inst->object().GetAllInChildren<SoundSource>())
    if (source->group == "EngineVolume") source->Stop();
}

BEHAVIOUR(GameSounds, PlayerFinishSound)
}  // namespace game
