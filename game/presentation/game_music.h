#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
// The music of the menus, from the first scene on. A scene has a base track and a loop track that take turns;
// a scene change fades from one pair to the next. Races are silent here: see Music3D.
class GameMusic : public engine::Behaviour {
 public:
  inline static engine::Ref<GameMusic> inst;
  inline static float fadeSpeed = 0.5f;  // volume per second

  engine::WiredList<engine::SoundSource> album{this, "album"};
  int track = 0;  // the one in use
  int baseTrack = 0, loopTrack = 0;
  int baseCount = 0, loopCount = 0;
  int baseMaxCount = 2, loopMaxCount = 2;  // plays before the other takes over
  bool canPlayMusic = false;
  engine::Ref<engine::SoundSource> raceTrack;  // what played at the finish of a race that was left

  void SetMixerVolume();  // after the player has moved the slider
  void UnMuteMusic();
  void MuteMusic();
  void ChooseTrack();

  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  void OnSceneLoaded();
  void StartTrack();
  void FadeOutLastTrack();
  void FadeInNewTrack();
  void FadeOutRaceFinishTrack();
  void CountPlays();
  bool onlyOnce = false;  // the end of this play is counted
};
}  // namespace game
