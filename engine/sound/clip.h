#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
// A sound by name: content/sounds/NAME.wav, or generated under that name. Its length is known at once; the
// samples are generated in the background when they are first needed.
class Clip {
 public:
  struct Samples {
    std::vector<int16_t> data;   // Interleaved, and allocated in full from the start.
    std::atomic<int> ready = 0;  // The number of frames generated so far.
  };

  // A generator writes its samples through this, in order, in blocks of any size.
  class Writer {
   public:
    explicit Writer(std::shared_ptr<Samples> to, const Clip& clip);
    // Takes interleaved samples from -1 to 1. Returns false if nobody needs more.
    bool Add(const std::vector<float>& block);
    void End();  // The rest stays silent.
    const int rate, channels, frames;

   private:
    std::shared_ptr<Samples> to;
  };
  using Make = std::function<void(Writer&)>;

  std::string name;
  int rate = 44100, channels = 1, frames = 0;
  Make make;
  float Length() const { return float(frames) / rate; }
  bool IsLong() const { return Length() > 12; }  // A long clip keeps its samples only while it plays.

  static std::shared_ptr<Clip> Load(const std::string& name);  // a missing one is logged once and silent
  static void Provide(std::string name, float seconds, int channels, Make make);
  static std::vector<std::string> Provided();

  // Returns the samples, which may still be incomplete. They come before those that are only expected.
  std::shared_ptr<Samples> Want();
  void Expect();                       // Has the samples of a short clip ready before it plays.
  std::vector<float> MakeNow() const;  // Generates all samples on the calling thread.
  static void StopMaking();            // Call it before the program ends.

  std::shared_ptr<unsigned> uploaded;  // The audio device's buffer for a short clip.
  int uploadedTo = 0;

 private:
  std::shared_ptr<Samples> samples;
};
}  // namespace engine
