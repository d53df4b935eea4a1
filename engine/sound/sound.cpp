#include "engine/sound/sound.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <map>
#include <tuple>
#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/scene/scenes.h"
#include "engine/sound/output.h"

namespace engine {
namespace {
// In metres per second. Anything faster is a cut of the camera or a car that is put elsewhere, and isn't
// heard as a Doppler effect.
constexpr float kSpeedOfSound = 340, kFastest = 150;

// A playing sound. It advances even without an audio device.
struct Voice {
  SoundSource* source;
  std::shared_ptr<Clip> clip;
  double time;  // The position in the clip; it is negative during a delay.
  bool isPaused = false;
  bool hasBegun = false;  // Before that no time passes for it, so that its first sample is heard.
  float told = 0;         // The time last written to the source.
  float nearness = 1;     // What the distance leaves of its volume.
  Hearing hearing = {};
  std::unique_ptr<Channel> channel = {};
};
std::vector<Voice> voices;
std::map<std::string, float> volumes;
std::chrono::steady_clock::time_point lastUpdate;

Voice* Find(const SoundSource* source) {
  for (auto& v : voices)
    if (v.source == source) return &v;
  return nullptr;
}

void Begin(SoundSource* source, std::shared_ptr<Clip> clip, double at) {
  if (!clip || !source->activeAndEnabled()) return;
  voices.push_back({source, std::move(clip), at});
}

struct Ear {
  Vec3 position{0};
  Quat rotation{1, 0, 0, 0};
};
Ear Listen() {
  static Ref<Camera> camera;  // One that is switched off behind a popup still has its place.
  if (auto main = Camera::Main()) camera = main;
  Component* ear = camera.Get();
  for (auto* listener : SoundListener::All())
    if (listener->activeAndEnabled()) ear = listener;
  return ear ? Ear{ear->object().Position(), ear->object().Rotation()} : Ear();
}

// The roll-off: full volume up to `full`, then an easing fall to silence at `none`.
float Near(float distance, float full, float none, const Curve* rollOff = nullptr) {
  float t = Clamp01((none - distance) / std::max(none - full, 0.001f));
  return rollOff ? rollOff->Evaluate(1 - t) : t * t;
}

// The audible voices get the channels, by priority and then by loudness.
void AssignChannels() {
  std::vector<Voice*> ranked;
  for (auto& v : voices)
    if (v.time >= 0) ranked.push_back(&v);
  std::ranges::stable_sort(ranked, {}, [](const Voice* v) {
    return std::tuple(v->hearing.isHeld || v->hearing.gain == 0, v->source->priority, -v->hearing.gain);
  });
  for (size_t rank = 0; rank < ranked.size(); ++rank) {
    auto& v = *ranked[rank];
    if (rank >= Sound::voiceLimit)
      v.channel.reset();
    else if (!v.channel)
      v.channel = std::make_unique<Channel>(v.clip, v.source->loop);
  }
  ranked.resize(std::min(ranked.size(), Sound::voiceLimit));
  for (auto* v : ranked) {
    // The sounds of one object begin together, so that the loops of an engine are in step.
    bool mayBegin = std::ranges::all_of(ranked, [&](const Voice* other) {
      return &other->source->object() != &v->source->object() || other->channel->IsReady(other->time);
    });
    v->hasBegun = v->channel->Update(v->hearing, v->time, mayBegin);
  }
}
}  // namespace

void SoundSource::OnDetach() {
  Listed::OnDetach();
  std::erase_if(voices, [this](auto& v) { return v.source == this; });
}

void SoundSource::Play() {
  if (isPlaying()) Stop();
  Begin(this, clip, time);
}
void SoundSource::PlayDelayed(float seconds) {
  Stop();
  Begin(this, clip, -seconds);
}
void SoundSource::Stop() {
  std::erase_if(voices, [this](auto& v) { return v.source == this; });
  time = 0;
}
void SoundSource::Pause() {
  if (auto* v = Find(this)) v->isPaused = true;
}
void SoundSource::UnPause() {
  if (auto* v = Find(this)) v->isPaused = false;
}
bool SoundSource::isPlaying() const {
  auto* v = Find(this);
  return v && !v->isPaused;
}

void Mixer::Set(const std::string& name, float decibels) { volumes[name] = decibels; }
float Mixer::Get(const std::string& name) { return volumes[name]; }

bool Sound::Open() { return Output::Open(false); }
bool Sound::OpenCapture() { return Output::Open(true); }
std::vector<float> Sound::Capture(float seconds) { return Output::Capture(seconds); }
void Sound::Suspend(bool silent) {
  Output::Suspend(silent);
  if (silent) lastUpdate = std::chrono::steady_clock::now();  // Nothing is heard meanwhile.
}
void Sound::Close() {
  for (auto& v : voices) v.channel.reset();
  Output::Close();
  Clip::StopMaking();
}

void Sound::Update() {
  if (Output::IsLost()) {
    for (auto& v : voices) v.channel.reset();
    Output::Open(false);
  }

  // With an audio device, real time counts, so that the playback position matches what is heard.
  auto now = std::chrono::steady_clock::now();
  float passed = Clock::unscaledDeltaTime;
  if (Output::IsCard()) passed = std::chrono::duration<float>(now - lastUpdate).count();
  lastUpdate = now;

  for (auto* s : std::vector(SoundSource::All())) {
    bool isActive = s->activeAndEnabled();
    if (!isActive && s->wasActive) s->Stop();
    if (isActive && !s->wasActive && s->playOnStart && !s->isPlaying()) s->Play();
    s->wasActive = isActive;
    if (s->clip && Output::IsOpen()) s->clip->Expect();
  }

  Ear ear = Listen();
  float frame = std::max(Clock::unscaledDeltaTime, 1e-4f);  // The time in which the objects have moved.
  for (auto* s : SoundSource::All()) {
    Vec3 offset = s->object().Position() - ear.position;
    float approach = (glm::length(s->offset) - glm::length(offset)) / frame;
    bool isJump = glm::distance(offset, s->offset) > kFastest * frame;
    if (!isJump) s->approach = Lerp(s->approach, approach, s->hasJumped ? 1 : Clamp01(frame * 20));
    s->hasJumped = isJump;
    s->offset = offset;
  }

  // What a pause silences stays silent behind the loading screen, too, though time goes on there.
  bool isSceneHeld = Clock::timeScale == 0 || Scenes::IsLoading();
  for (auto& v : voices) {
    auto& s = *v.source;
    bool isHeld = v.isPaused || (isSceneHeld && !s.ignorePause);
    if (s.time != v.told) v.time = s.time;
    bool isNew = !std::exchange(v.hasBegun, true);
    if (!isNew && !isHeld)
      v.time = v.time < 0 ? std::min(v.time + double(passed), 0.0) : v.time + double(passed) * s.pitch;
    float length = v.clip->Length();
    if (s.loop && length > 0) v.time = std::fmod(v.time, length);
    s.time = v.told = float(std::max(v.time, 0.0));

    Hearing& h = v.hearing;
    h.isHeld = isHeld;
    h.gain = s.mute ? 0 : s.volume * volume * std::pow(10.f, Mixer::Get(s.group) / 20);
    float distance = glm::length(s.offset);
    float nearness = Lerp(1.f, Near(distance, s.minDistance, s.maxDistance, s.rollOff), s.spatial);
    bool glides = !isNew && v.clip->channels == 2;  // Music and crowds don't leap with a cut of the camera.
    h.gain *= v.nearness = glides ? MoveTowards(v.nearness, nearness, frame) : nearness;
    h.pitch = s.pitch * Lerp(1.f, kSpeedOfSound / (kSpeedOfSound - s.approach), s.doppler * s.spatial);
    h.spatial = s.spatial;
    if (distance > 0.01f) h.direction = glm::inverse(ear.rotation) * (s.offset / distance);
  }
  if (Output::IsOpen()) AssignChannels();
  std::erase_if(voices, [](auto& v) {
    bool isOver = v.time >= v.clip->Length();
    if (isOver) v.source->time = 0;
    if (isOver && v.channel) v.channel->LetEnd();
    return isOver;
  });

  Reverb reverb;
  for (auto* zone : ReverbZone::All()) {
    if (!zone->activeAndEnabled()) continue;
    float level = zone->level * Near(glm::distance(zone->object().Position(), ear.position),
                                     zone->minDistance, zone->maxDistance);
    if (level > reverb.level) reverb = {zone->decay, level};
  }
  Output::Update(reverb);
}
}  // namespace engine
