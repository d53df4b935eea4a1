#include "engine/sound/clip.h"

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <future>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/log.h"
#include "engine/sound/patches.h"
#include "engine/sound/tunes.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
struct Known {
  float seconds;
  int channels;
  Clip::Make make;
};
std::map<std::string, Known>& Generated() {
  static std::map<std::string, Known> known;
  return known;
}

// Includes the sounds described in content/sounds, which are read at the first request.
const std::map<std::string, Known>& AllKnown() {
  static const bool isRead = [] {
    auto read = [](const char* file) { return Files::Read(Files::Content(file)).value_or(""); };
    auto patches = synth::ReadPatches(read("sounds/effects.txt"));
    for (auto& [name, patch] : patches)
      Generated()[name] = {patch.seconds, patch.channels,
                           [patch](Clip::Writer& to) { to.Add(synth::Finish(patch)); }};
    for (auto& [name, piece] : synth::ReadTunes(read("sounds/music.txt"), patches))
      Generated()[name] = {piece.seconds, 2, [piece](Clip::Writer& to) {
                             piece.play([&](const synth::Stereo& bar) { return to.Add(bar); });
                           }};
    return true;
  }();
  (void)isRead;
  return Generated();
}

// Makes the short sounds one after the other. Each piece of music has a thread of its own, so that nothing
// waits for the rest of one that fades out.
class Maker {
 public:
  ~Maker() { Stop(); }
  void Stop() {
    {
      std::lock_guard hold(mutex);
      isOver = true;
    }
    wake.notify_all();
    if (thread.joinable()) thread.join();
    music.clear();
    isOver = false;
  }
  void AddMusic(Clip::Make make, std::unique_ptr<Clip::Writer> writer) {
    using namespace std::chrono_literals;
    std::erase_if(music, [](auto& piece) { return piece.wait_for(0s) == std::future_status::ready; });
    music.push_back(std::async(std::launch::async, Finish, std::move(make), std::move(writer)));
  }
  void Add(Clip::Make make, std::unique_ptr<Clip::Writer> writer, const Clip::Samples* samples) {
    std::lock_guard hold(mutex);
    jobs.push_back({std::move(make), std::move(writer), samples});
    if (!thread.joinable()) thread = std::thread([this] { Work(); });
    wake.notify_one();
  }
  void Hurry(const Clip::Samples* samples) {
    std::lock_guard hold(mutex);
    std::stable_partition(jobs.begin(), jobs.end(), [=](const Job& job) { return job.samples == samples; });
  }
  std::atomic<bool> isOver = false;

 private:
  struct Job {
    Clip::Make make;
    std::unique_ptr<Clip::Writer> writer;
    const Clip::Samples* samples;
  };
  static void Finish(const Clip::Make& make, std::unique_ptr<Clip::Writer> writer) {
    make(*writer);
    writer->End();
  }
  void Work() {
    std::unique_lock hold(mutex);
    while (true) {
      wake.wait(hold, [this] { return isOver || !jobs.empty(); });
      if (isOver) return;
      Job job = std::move(jobs.front());
      jobs.pop_front();
      hold.unlock();
      Finish(job.make, std::move(job.writer));
      hold.lock();
    }
  }
  std::mutex mutex;
  std::condition_variable wake;
  std::deque<Job> jobs;
  std::thread thread;
  std::vector<std::future<void>> music;
};
Maker maker;

// Reads 16-bit, 24-bit and float WAV files.
bool ReadWav(const std::string& bytes, Clip& clip, Clip::Samples& samples) {
  auto number = [&](size_t at, int size) {
    uint32_t n = 0;
    if (at + size <= bytes.size()) std::memcpy(&n, &bytes[at], size);
    return n;
  };
  if (bytes.compare(0, 4, "RIFF") || bytes.size() < 12 || bytes.compare(8, 4, "WAVE")) return false;
  int kind = 0, bits = 0;
  for (size_t at = 12; at + 8 <= bytes.size();) {
    size_t size = number(at + 4, 4), from = at + 8;
    if (!bytes.compare(at, 4, "fmt ")) {
      kind = number(from, 2), clip.channels = number(from + 2, 2), clip.rate = number(from + 4, 4);
      bits = number(from + 14, 2);
      if (kind == 0xfffe) kind = number(from + 24, 2);
    } else if (!bytes.compare(at, 4, "data")) {
      bool known = (kind == 1 && (bits == 16 || bits == 24)) || (kind == 3 && bits == 32);
      if (!known || clip.channels < 1 || clip.channels > 2 || clip.rate < 4000 || clip.rate > 192000)
        return false;
      size = std::min(size, bytes.size() - from);
      clip.frames = int(size / (bits / 8) / clip.channels);
      samples.data.resize(size_t(clip.frames) * clip.channels);
      for (size_t i = 0; i < samples.data.size(); ++i) {
        const char* p = &bytes[from + i * (bits / 8)];
        float f;
        if (kind == 3)
          std::memcpy(&f, p, 4), samples.data[i] = int16_t(std::clamp(f, -1.f, 1.f) * 32767);
        else
          std::memcpy(&samples.data[i], p + bits / 8 - 2, 2);
      }
      samples.ready = clip.frames;
      return true;
    }
    at = from + size + (size & 1);
  }
  return false;
}
}  // namespace

Clip::Writer::Writer(std::shared_ptr<Samples> to, const Clip& clip)
    : rate(clip.rate), channels(clip.channels), frames(clip.frames), to(std::move(to)) {}

bool Clip::Writer::Add(const std::vector<float>& block) {
  size_t from = size_t(to->ready) * channels, count = std::min(block.size(), to->data.size() - from);
  for (size_t i = 0; i < count; ++i)
    to->data[from + i] = int16_t(std::lround(std::clamp(block[i], -1.f, 1.f) * 32767.f));
  to->ready.store(int((from + count) / channels), std::memory_order_release);
  return to.use_count() > 1 && !maker.isOver;
}

void Clip::Writer::End() { to->ready.store(frames, std::memory_order_release); }

std::shared_ptr<Clip> Clip::Load(const std::string& name) {
  static std::map<std::string, std::shared_ptr<Clip>> loaded;
  auto& clip = loaded[name];
  if (clip) return clip;
  clip = std::make_shared<Clip>();
  clip->name = name;
  std::string file = Files::Content("sounds/" + name + ".wav");
  auto known = AllKnown().find(name);
  if (Files::Exists(file)) {  // A recording takes precedence over the generated sound.
    clip->samples = std::make_shared<Samples>();
    if (ReadWav(Files::Read(file).value_or(""), *clip, *clip->samples)) return clip;
    Log::ErrorOnce("Sound " + file + " can't be read");
    *clip = Clip();
    clip->name = name;
  }
  if (known != AllKnown().end()) {
    clip->channels = known->second.channels;
    clip->frames = int(std::lround(known->second.seconds * clip->rate));
    clip->make = known->second.make;
  } else {
    Log::ErrorOnce("There is no sound " + name);
  }
  return clip;
}

void Clip::Provide(std::string name, float seconds, int channels, Make make) {
  Generated()[std::move(name)] = {seconds, channels, std::move(make)};
}

std::vector<std::string> Clip::Provided() {
  std::vector<std::string> names;
  for (auto& [name, known] : AllKnown()) names.push_back(name);
  return names;
}

std::shared_ptr<Clip::Samples> Clip::Want() {
  if (samples) {
    if (samples->ready < frames) maker.Hurry(samples.get());
    return samples;
  }
  auto wanted = std::make_shared<Samples>();
  wanted->data.resize(size_t(frames) * channels);
  auto writer = std::make_unique<Writer>(wanted, *this);
  if (!IsLong()) samples = wanted;
  if (make)
    IsLong() ? maker.AddMusic(make, std::move(writer)) : maker.Add(make, std::move(writer), wanted.get());
  return wanted;
}

void Clip::Expect() {
  if (!samples && !IsLong()) Want();
}

void Clip::StopMaking() { maker.Stop(); }

std::vector<float> Clip::MakeNow() const {
  auto all = samples ? samples : std::make_shared<Samples>();
  if (!samples) {
    all->data.resize(size_t(frames) * channels);
    Writer writer(all, *this);
    if (make) make(writer);
  }
  std::vector<float> floats(all->data.size());
  for (size_t i = 0; i < floats.size(); ++i) floats[i] = all->data[i] / 32767.f;
  return floats;
}
}  // namespace engine
