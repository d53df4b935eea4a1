#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"

namespace engine {
// Samples by name: content/sounds/NAME.wav, or generated under that name.
class Clip {
 public:
  std::string name;
  int rate = 44100;
  int channels = 1;
  std::vector<float> samples;
  float Length() const { return rate ? float(samples.size()) / channels / rate : 0; }
  static std::shared_ptr<Clip> Load(const std::string& name);  // a missing one is logged once and silent
  // Generated sounds: `make` is called once, on first use.
  static void Provide(std::string name, std::shared_ptr<Clip> (*make)(const std::string& name));
  std::shared_ptr<void> uploaded;
};

class SoundSource : public Component {
 public:
  std::shared_ptr<Clip> clip;
  float volume = 1, pitch = 1;
  bool loop = false, mute = false, playOnStart = false;
  float spatial = 0;                        // 0 heard everywhere, 1 from its place
  float minDistance = 1, maxDistance = 500;
  float doppler = 1;
  bool ignorePause = false;                 // goes on while the time scale is 0
  std::string group = "SoundVolume";        // which volume of the mixer rules it
  float time = 0;                           // place in the clip, seconds
  void Play();
  void PlayDelayed(float seconds);
  void PlayOneShot(std::shared_ptr<Clip> clip, float volume = 1);
  void Stop();
  void Pause();
  void UnPause();
  bool isPlaying() const;

 protected:
  void OnDetach() override;
};

class SoundListener : public Component {};

// A sphere of reverberation: full inside minDistance, none outside maxDistance.
class ReverbZone : public Component {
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
  static bool Open();  // false: no sound card; everything plays on silently
  static void Close();
  static void Update();  // once a frame
  inline static float volume = 1;
};
}  // namespace engine
