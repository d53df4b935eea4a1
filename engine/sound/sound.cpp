#include "engine/sound/sound.h"

#include <map>

namespace engine {
namespace {
std::map<std::string, std::shared_ptr<Clip> (*)(const std::string&)>& Makers() {
  static std::map<std::string, std::shared_ptr<Clip> (*)(const std::string&)> makers;
  return makers;
}
std::map<std::string, float> volumes;
}  // namespace

std::shared_ptr<Clip> Clip::Load(const std::string& name) {
  auto found = Makers().find(name);
  auto clip = found == Makers().end() ? std::make_shared<Clip>() : found->second(name);
  clip->name = name;
  return clip;
}
void Clip::Provide(std::string name, std::shared_ptr<Clip> (*make)(const std::string& name)) {
  Makers()[std::move(name)] = make;
}

void SoundSource::Play() {}
void SoundSource::PlayDelayed(float) {}
void SoundSource::PlayOneShot(std::shared_ptr<Clip>, float) {}
void SoundSource::Stop() {}
void SoundSource::Pause() {}
void SoundSource::UnPause() {}
bool SoundSource::isPlaying() const { return false; }
void SoundSource::OnDetach() {}

void Mixer::Set(const std::string& name, float decibels) { volumes[name] = decibels; }
float Mixer::Get(const std::string& name) { return volumes[name]; }

bool Sound::Open() { return false; }
void Sound::Close() {}
void Sound::Update() {}
}  // namespace engine
