#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
// Plays short sounds: GameSounds::BuySound(). Nothing plays while sounds are off.
class GameSounds : public engine::Behaviour {
 public:
  using Source = engine::Wired<engine::SoundSource>;
  inline static engine::Ref<GameSounds> inst;

  Source buySound{this, "buySound"}, entrySound{this, "entrySound"}, acceptSound{this, "acceptSound"};
  Source cancelSound{this, "cancelSound"}, shiftSound{this, "shiftSound"};
  Source turboDecompressingSound{this, "turboDecompressingSound"};
  Source backFireSound1{this, "backFireSound1"}, backFireSound2{this, "backFireSound2"};
  Source backFireSound3{this, "backFireSound3"};
  Source nitroBurstSound{this, "nitroBurstSound"}, nitroLoopSound{this, "nitroLoopSound"};
  Source nitroEndSound{this, "nitroEndSound"}, finishSound{this, "finishSound"};
  Source beep{this, "beep"}, goBeep{this, "goBeep"}, falseStart{this, "falseStart"};
  Source startEngine{this, "startEngine"}, levelUpSound{this, "levelUpSound"};
  Source congratulationsSound{this, "congratulationsSound"}, explodedPartsSound{this, "explodedPartsSound"};
  Source fireWorkSound{this, "fireWorkSound"}, rewardSound{this, "rewardSound"};
  Source refreshSound{this, "refreshSound"}, wooshSound{this, "wooshSound"};
  Source canvasWorldTimerSound{this, "canvasWorldTimerSound"}, panelSound{this, "panelSound"};
  Source infoSound{this, "infoSound"}, unlockRequirementSound{this, "unlockRequirementSound"};

  static void BuySound() { Play(&GameSounds::buySound); }
  static void EntrySound() { Play(&GameSounds::entrySound); }
  static void MenuButton() { Play(&GameSounds::entrySound); }
  static void AcceptSound() { Play(&GameSounds::acceptSound); }
  static void CancelSound() { Play(&GameSounds::cancelSound); }
  static void PlayerFinishSound() { Play(&GameSounds::finishSound); }
  static void Beep() { Play(&GameSounds::beep); }
  static void GoBeep() { Play(&GameSounds::goBeep); }
  static void FalseStartSound() { Play(&GameSounds::falseStart); }
  static void StartEngine() { Play(&GameSounds::startEngine); }
  static void LevelUpSound() { Play(&GameSounds::levelUpSound); }
  static void CongratulationSound() { Play(&GameSounds::congratulationsSound); }
  static void ExplodedPartSound() { Play(&GameSounds::explodedPartsSound); }
  static void FireWorkSound() { Play(&GameSounds::fireWorkSound); }
  static void RewardSound() { Play(&GameSounds::rewardSound); }
  static void RefreshSound() { Play(&GameSounds::refreshSound); }
  static void WooshSound() { Play(&GameSounds::wooshSound); }
  static void CanvasWorldTimeSound() { Play(&GameSounds::canvasWorldTimerSound); }
  static void PanelSound() { Play(&GameSounds::panelSound); }
  static void UnlockRequirementSound() { Play(&GameSounds::unlockRequirementSound); }
  static void InfoSound() {}  // Notices open without a sound.

  static void ShiftSound(int gear);  // It takes the gear's index, where 1 is neutral.
  static void NitroSound();
  static void StopNitroSound();
  static void EndCarSounds();  // The car leaves, and nothing of it is to be heard in the next scene.

  static void SetMixerVolume();  // Call it when the player has moved the slider.
  static void MuteSound() { SetMute(true); }
  static void UnMuteSound() { SetMute(false); }

  void Created() override;
  void Started() override;

 private:
  static void Play(Source GameSounds::*sound);
  static void SetMute(bool mute);
};
}  // namespace game
