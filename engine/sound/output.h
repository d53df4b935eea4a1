#pragma once
#include <memory>
#include <vector>

#include "engine/core/math.h"
#include "engine/sound/clip.h"

namespace engine {
// How one voice sounds at the listener's position.
struct Hearing {
  float gain = 1, pitch = 1, spatial = 0;
  Vec3 direction{0, 0, 1};  // x right, y up, z forward
  bool isHeld = false;
};

struct Reverb {
  float decay = 1.5f, level = 0;
};

// The audio device, or a recording in its place.
struct Output {
  static bool Open(bool capture);
  static void Close();
  static bool IsOpen();
  static bool IsCard();
  static bool IsLost();  // The device was unplugged and must be opened again.
  static void Suspend(bool silent);
  static void Update(const Reverb& reverb);
  static std::vector<float> Capture(float seconds);
};

// Plays one clip on the output.
class Channel {
 public:
  Channel(std::shared_ptr<Clip> clip, bool loop);
  ~Channel();                       // The sound fades out briefly.
  bool IsReady(double time) const;  // It has begun, or the samples from that time on are there.
  // Returns false while it can't begin, because it may not or is held.
  bool Update(const Hearing& hearing, double time, bool mayBegin);
  void LetEnd();  // Lets the clip play to its end.
 private:
  void Feed();
  std::shared_ptr<Clip> clip;
  std::shared_ptr<Clip::Samples> samples;
  bool loop;
  unsigned source = 0;
  int fed = 0;  // The frames of a long clip that have been queued.
  bool wasHeld = false;
};
}  // namespace engine
