#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {
// Sound by name: content/sounds/NAME.wav, or generated under that name. How long it is is known at once; the
// samples are made in the background when they are first wanted.
class Clip {
 public:
  struct Samples {
    std::vector<int16_t> data;   // interleaved; as large as it will be from the start
    std::atomic<int> ready = 0;  // frames of it that are there
  };

  // What a generator fills, from the beginning to the end, in blocks of any size.
  class Writer {
   public:
    explicit Writer(std::shared_ptr<Samples> to, const Clip& clip);
    bool Add(const std::vector<float>& block);  // interleaved, -1..1; false: nobody waits for more
    void End();                                 // what is missing stays silent
    const int rate, channels, frames;

   private:
    std::shared_ptr<Samples> to;
  };
  using Make = std::function<void(Writer&)>;

  std::string name;
  int rate = 44100, channels = 1, frames = 0;
  Make make;
  float Length() const { return float(frames) / rate; }
  bool IsLong() const { return Length() > 12; }  // its samples are kept only while it plays

  static std::shared_ptr<Clip> Load(const std::string& name);  // a missing one is logged once and silent
  static void Provide(std::string name, float seconds, int channels, Make make);
  static std::vector<std::string> Provided();

  // The samples, perhaps still on their way.
  std::shared_ptr<Samples> Want();
  std::vector<float> MakeNow() const;  // all of them at once
  static void StopMaking();            // before the program ends

  std::shared_ptr<unsigned> uploaded;  // the card's copy of a short one
  int uploadedTo = 0;

 private:
  std::shared_ptr<Samples> samples;
};
}  // namespace engine
