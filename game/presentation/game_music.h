#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"

namespace game {
// The music of the menus, from the first scene on. A scene has a base track and a loop track that take turns;
// a scene change fades from one pair to the next. Strips have their own: see Music3D.
class GameMusic : public engine::Behaviour {
 public:
  inline static engine::Ref<GameMusic> inst;
  inline static float fadeSpeed = 0.5f;  // Volume per second.

  engine::WiredList<engine::SoundSource> album{this, "album"};
  int track = 0, lastTrack = 0;  // The one in use, and the previous scene's, which fades out.
  int baseTrack = 0, loopTrack = 0;
  int baseCount = 0, loopCount = 0;
  int baseMaxCount = 2, loopMaxCount = 2;  // How often each plays before the other takes over.
  bool canPlayMusic = false;
  engine::Ref<engine::SoundSource> raceTrack;  // The music of the strip that was just left.

  void SetMixerVolume();  // Call it when the player has moved the slider.
  void UnMuteMusic();
  void MuteMusic();
  void ChooseTrack();
  void FadeIn();                               // Starts the track from silence.
  void FadeOut() {}                            // A track fades out by itself when the scene changes.
  void TakeAlong(engine::SoundSource& music);  // It plays on into the next scene and fades out there.

  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  void OnSceneLoaded();
  void FadeOutLastTrack();
  void FadeInNewTrack();
  void FadeOutRaceFinishTrack();
  void CountPlays();
  bool onlyOnce = false;  // The end of this play has been counted.
  engine::Ref<engine::SoundSource> takenAlong;
};
}  // namespace game
