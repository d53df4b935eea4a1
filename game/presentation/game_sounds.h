#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {

// The player of short sounds.
class GameSounds : public engine::Behaviour {
 public:
  inline static engine::Ref<GameSounds> inst;
  engine::Ref<engine::SoundSource> nitroLoopSound;
  void EntrySound() {}
  void PanelSound() {}
  void Beep() {}
  void GoBeep() {}
  void FalseStartSound() {}
  void PlayerFinishSound() {}
  void MenuButton() {}
  void AcceptSound() {}
  void CancelSound() {}
  void RefreshSound() {}
  void ShiftSound(int gear) {}
  void NitroSound() {}
  void StopNitroSound() {}

  void Created() override { inst = this; }
};

}  // namespace game
