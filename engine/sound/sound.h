#pragma once
#include <cmath>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/curve.h"
#include "engine/core/listed.h"
#include "engine/core/math.h"
#include "engine/sound/clip.h"

namespace engine {
class SoundSource : public Listed<SoundSource> {
 public:
  std::shared_ptr<Clip> clip;
  float volume = 1, pitch = 1;
  bool loop = false, mute = false;
  bool playOnStart = false;  // whenever its object is switched on
  float spatial = 0;  // 0 is heard everywhere, 1 comes from its position; in stereo it only leans there.
  float minDistance = 1, maxDistance = 500;  // Full volume up to the first, silent beyond the second.
  const Curve* rollOff = nullptr;            // The volume between the two, over 0..1; or else a square law.
  float doppler = 1;
  static constexpr int kHighestPriority = 0, kLowestPriority = 256;
  int priority = 128;                 // Decides which sounds are heard when there are too many.
  bool ignorePause = false;           // goes on while the time scale is 0, and while the next scene loads
  std::string group = "SoundVolume";  // The mixer group that sets its volume.
  float time = 0;                     // The position in the clip in seconds; it can be set.
  void Play();                        // Starts at `time`, or restarts if it is already playing.
  void PlayDelayed(float seconds);
  void Stop();
  void Pause();
  void UnPause();
  bool isPlaying() const;

 protected:
  void OnDetach() override;

 private:
  friend struct Sound;
  bool wasActive = false;
  Vec3 offset{INFINITY};  // From the listener; infinite until it has been placed.
  float approach = 0;     // Metres per second towards the listener.
  bool hasJumped = true;  // There is no earlier place to tell its speed from.
};

// Where sounds are heard from; without one the main camera.
class SoundListener : public Listed<SoundListener> {};

// A sphere of reverberation: full inside minDistance, none outside maxDistance.
class ReverbZone : public Listed<ReverbZone> {
 public:
  float minDistance = 10, maxDistance = 30;
  float decay = 1.5f, level = 0.4f;  // seconds; share of the reflected sound
};

// "MusicVolume", "3DMusicVolume", "EngineVolume", "SoundVolume", in decibels (-80 is silence).
struct Mixer {
  static void Set(const std::string& name, float decibels);
  static float Get(const std::string& name);
};

struct Sound {
  static bool Open();  // false: no audio device; everything plays on silently
  static void Close();
  static void Update();              // once a frame
  static void Suspend(bool silent);  // the program is in the background
  inline static float volume = 1;
  inline static size_t voiceLimit = 32;  // Sounds beyond it keep their time, but are not heard.

  // Records the output instead of playing it, in stereo at 44100 Hz.
  static bool OpenCapture();
  static std::vector<float> Capture(float seconds);
};
}  // namespace engine
