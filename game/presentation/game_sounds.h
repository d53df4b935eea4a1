#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
// The player of short sounds, from the first scene on: GameSounds::inst->BuySound(). Silent with sounds off.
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

  void BuySound() { Play(buySound); }
  void EntrySound() { Play(entrySound); }
  void MenuButton() { Play(entrySound); }
  void AcceptSound() { Play(acceptSound); }
  void CancelSound() { Play(cancelSound); }
  void PlayerFinishSound() { Play(finishSound); }
  void Beep() { Play(beep); }
  void GoBeep() { Play(goBeep); }
  void FalseStartSound() { Play(falseStart); }
  void StartEngine() { Play(startEngine); }
  void LevelUpSound() { Play(levelUpSound); }
  void CongratulationSound() { Play(congratulationsSound); }
  void ExplodedPartSound() { Play(explodedPartsSound); }
  void FireWorkSound() { Play(fireWorkSound); }
  void RewardSound() { Play(rewardSound); }
  void RefreshSound() { Play(refreshSound); }
  void WooshSound() { Play(wooshSound); }
  void CanvasWorldTimeSound() { Play(canvasWorldTimerSound); }
  void PanelSound() { Play(panelSound); }
  void UnlockRequirementSound() { Play(unlockRequirementSound); }
  void InfoSound() {}  // notices open quietly

  void ShiftSound(int gear);  // by index: 1 is neutral
  void NitroSound();
  void StopNitroSound();

  void SetMixerVolume();  // after the player has moved the slider
  void MuteSound() { SetMute(true); }
  void UnMuteSound() { SetMute(false); }

  void Created() override;
  void Started() override;

 private:
  void Play(const Source& source);
  void SetMute(bool mute);
};
}  // namespace game
