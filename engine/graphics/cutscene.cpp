#include <limits>

#include "engine/core/clock.h"
#include "engine/graphics/rig.h"

namespace engine {
void Cutscene::Enabled() {
  if (playOnStart) Play();
}

void Cutscene::Play() {
  isPlaying = true;
  Show(true);
}

void Cutscene::Stop() {
  isPlaying = false;
  Show(false);
}

void Cutscene::Frame() {
  if (!isPlaying) return;
  time = std::min(time + (unscaled ? Clock::unscaledDeltaTime : Clock::deltaTime), duration);
  Show(true);  // The last shot stays until the cutscene is stopped.
  if (time >= duration) isPlaying = false;
}

void Cutscene::Disabled() { Stop(); }

void Cutscene::Show(bool playing) {
  size_t current = shots.size();
  for (size_t i = 0; playing && i < shots.size(); ++i)
    if (i == 0 || shots[i].start <= time) current = i;
  for (size_t i = 0; i < shots.size(); ++i)
    if (shots[i].camera && i != current) shots[i].camera->priority = std::numeric_limits<int>::min();
  if (current == shots.size() || !shots[current].camera) return;
  auto& shot = shots[current];
  float end = current + 1 < shots.size() ? shots[current + 1].start : duration;
  shot.camera->priority = std::numeric_limits<int>::max();
  if (shot.pathFrom != shot.pathTo)
    shot.camera->pathPosition =
        Lerp(shot.pathFrom, shot.pathTo, end > shot.start ? (time - shot.start) / (end - shot.start) : 1);
}
}  // namespace engine
