#define AL_ALEXT_PROTOTYPES
#include "engine/sound/output.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <fcntl.h>
#include <unistd.h>

#include <chrono>

#include "engine/core/log.h"

namespace engine {
namespace {
using Time = std::chrono::steady_clock;
constexpr int kRate = 44100, kPartsAhead = 4;

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
bool isCapture = false, hadCard = false, isSuspended = false;
Time::time_point nextLook;
int opened = 0;  // Counts how often the device was opened; its buffers end with each opening.
ALuint effect = 0, slot = 0;
Reverb current;

struct Leaving {
  ALuint source;
  Time::time_point until;
};
std::vector<Leaving> leaving;  // Sources that are fading out or playing to their end.

void Free(ALuint source) {
  alSourceStop(source);
  ALint queued = 0;
  alGetSourcei(source, AL_SOURCE_TYPE, &queued);
  if (queued == AL_STREAMING) {
    alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
    std::vector<ALuint> parts(queued);
    alSourceUnqueueBuffers(source, queued, parts.data());
    alDeleteBuffers(queued, parts.data());
  }
  alDeleteSources(1, &source);
}

bool IsPlaying(ALuint source) {
  ALint state = 0;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state == AL_PLAYING;
}

ALenum Format(const Clip& clip) { return clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16; }

// The driver's libraries complain on stderr when a machine has no sound card; the log says it once instead.
struct Hush {
  int kept = dup(2), none = open("/dev/null", O_WRONLY | O_CLOEXEC);
  Hush() { dup2(none, 2); }
  ~Hush() {
    dup2(kept, 2);
    close(kept);
    close(none);
  }
};
}  // namespace

bool Output::Open(bool capture) {
  Close();
  isCapture = capture;
  ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                     ALC_STEREO_SOFT,
                     ALC_FORMAT_TYPE_SOFT,
                     ALC_FLOAT_SOFT,
                     ALC_FREQUENCY,
                     kRate,
                     0};
  {
    Hush hush;
    device = capture ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
  }
  context = device ? alcCreateContext(device, capture ? format : nullptr) : nullptr;
  if (!context || !alcMakeContextCurrent(context)) {
    Close();
    if (!hadCard) Log::Info("No sound card: the game plays on silently");
    return false;
  }
  ++opened;
  isSuspended = false;
  hadCard = !capture;
  alGenEffects(1, &effect);
  alEffecti(effect, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
  alGenAuxiliaryEffectSlots(1, &slot);
  current = {0, -1};
  Update({});
  return true;
}

void Output::Close() {
  for (auto& l : leaving) Free(l.source);
  leaving.clear();
  if (context) {
    alDeleteAuxiliaryEffectSlots(1, &slot);
    alDeleteEffects(1, &effect);
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
  }
  if (device) alcCloseDevice(device);
  context = nullptr;
  device = nullptr;
}

bool Output::IsOpen() { return context; }
bool Output::IsCard() { return context && !isCapture; }

bool Output::IsLost() {
  if (!hadCard || Time::now() < nextLook) return false;
  nextLook = Time::now() + std::chrono::seconds(2);
  ALCint isThere = 0;
  if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &isThere);
  return !isThere;
}

void Output::Suspend(bool silent) {
  if (!IsCard() || silent == isSuspended) return;
  isSuspended = silent;
  silent ? alcDevicePauseSOFT(device) : alcDeviceResumeSOFT(device);
}

void Output::Update(const Reverb& reverb) {
  if (!context) return;
  if (reverb.level != current.level)
    alAuxiliaryEffectSlotf(slot, AL_EFFECTSLOT_GAIN, std::min(reverb.level, 1.f));
  if (reverb.decay != current.decay) {
    alEffectf(effect, AL_REVERB_DECAY_TIME, std::clamp(reverb.decay, 0.1f, 20.f));
    alEffectf(effect, AL_REVERB_GAIN, 1);
    alAuxiliaryEffectSloti(slot, AL_EFFECTSLOT_EFFECT, ALint(effect));
  }
  current = reverb;
  std::erase_if(leaving, [](auto& l) {
    bool isOver = Time::now() > l.until || !IsPlaying(l.source);
    if (isOver) Free(l.source);
    return isOver;
  });
}

std::vector<float> Output::Capture(float seconds) {
  std::vector<float> heard(size_t(seconds * kRate) * 2);
  if (context && isCapture) alcRenderSamplesSOFT(device, heard.data(), ALCsizei(heard.size() / 2));
  return heard;
}

// ---------------------------------------------------------------- one voice

Channel::Channel(std::shared_ptr<Clip> clip, bool loop)
    : clip(std::move(clip)), samples(this->clip->Want()), loop(loop) {}

Channel::~Channel() {
  if (!source || !context) return;
  alSourcef(source, AL_GAIN, 0);  // The mixer ramps the gain; stopping at once would click.
  leaving.push_back({source, Time::now() + std::chrono::milliseconds(60)});
}

void Channel::LetEnd() {
  if (source && context) leaving.push_back({source, Time::now() + std::chrono::seconds(2)});
  source = 0;
}

// Long clips are streamed in buffers of one second.
void Channel::Feed() {
  ALint used = 0, queued = 0;
  alGetSourcei(source, AL_BUFFERS_PROCESSED, &used);
  for (ALuint part; used-- > 0; alDeleteBuffers(1, &part)) alSourceUnqueueBuffers(source, 1, &part);
  alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
  int ready = samples->ready.load(std::memory_order_acquire);
  while (queued < kPartsAhead) {
    if (loop && fed >= clip->frames) fed = 0;
    int count = std::min(ready - fed, clip->rate);
    if (count <= 0) break;
    ALuint part;
    alGenBuffers(1, &part);
    alBufferData(part, Format(*clip), &samples->data[size_t(fed) * clip->channels],
                 count * clip->channels * 2, clip->rate);
    alSourceQueueBuffers(source, 1, &part);
    fed += count;
    ++queued;
  }
}

bool Channel::IsReady(double time) const {
  int ready = samples->ready.load(std::memory_order_acquire);
  return source || ready == clip->frames ||
         (clip->IsLong() && ready > int(time * clip->rate) + clip->rate / 2);
}

bool Channel::Update(const Hearing& h, double time, bool mayBegin) {
  if (!source) {
    if (h.isHeld || !mayBegin) return false;
    int from = int(time * clip->rate);
    if (from >= clip->frames) return true;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) {  // The device has no more sources.
      source = 0;
      return true;
    }
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0);
    if (clip->IsLong()) {
      fed = from;
      Feed();
    } else {
      if (!clip->uploaded || clip->uploadedTo != opened) {
        auto* buffer = new ALuint;
        alGenBuffers(1, buffer);
        alBufferData(*buffer, Format(*clip), samples->data.data(), ALsizei(samples->data.size() * 2),
                     clip->rate);
        clip->uploadedTo = opened;
        clip->uploaded = std::shared_ptr<unsigned>(buffer, [to = opened](unsigned* b) {
          if (context && to == opened) alDeleteBuffers(1, b);
          delete b;
        });
      }
      alSourcei(source, AL_BUFFER, ALint(*clip->uploaded));
      alSourcei(source, AL_LOOPING, loop);
      alSourcei(source, AL_SAMPLE_OFFSET, from);
    }
  } else if (clip->IsLong()) {
    Feed();
  }

  bool isPositional = h.spatial > 0;
  if (clip->channels == 1) {
    Vec3 place = isPositional ? Vec3(h.direction.x, h.direction.y, -h.direction.z) : Vec3(0);
    alSource3f(source, AL_POSITION, place.x, place.y, place.z);
    alSourcef(source, AL_SOURCE_RADIUS,
              isPositional ? Lerp(2.f, 0.7f, h.spatial) : 0);  // The radius keeps a near sound in both ears.
  } else {
    // A stereo sound surrounds the listener: both of its sides only lean towards its place.
    constexpr float kSide = kPi / 6, kLean = kPi / 9;
    float lean = h.spatial * h.direction.x * kLean;
    const float angles[] = {kSide - lean, -kSide - lean};
    alSourcefv(source, AL_STEREO_ANGLES, angles);
  }
  alSource3i(source, AL_AUXILIARY_SEND_FILTER, isPositional ? ALint(slot) : AL_EFFECTSLOT_NULL, 0,
             AL_FILTER_NULL);
  alSourcef(source, AL_PITCH, std::clamp(h.pitch, 0.01f, 16.f));
  alSourcef(source, AL_GAIN, h.isHeld ? 0 : h.gain);

  ALint state = 0;
  alGetSourcei(source, AL_SOURCE_STATE, &state);
  // A long clip that stops is only waiting for its next buffer.
  bool hasEnded = state == AL_STOPPED && !clip->IsLong();
  if (!h.isHeld && state != AL_PLAYING && !hasEnded) alSourcePlay(source);
  if (h.isHeld && state == AL_PLAYING && wasHeld) alSourcePause(source);
  wasHeld = h.isHeld;
  return true;
}
}  // namespace engine
