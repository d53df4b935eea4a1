#pragma once
#include <string>

#include "engine/core/curve.h"
#include "engine/core/object.h"
#include "engine/graphics/material.h"

namespace engine {
// Little squares that face the camera. Effects are templates: "Particles/Smoke" is content/Particles/Smoke.xml.
class Particles : public Component {
 public:
  std::string texture = "soft";
  float rate = 20, lifetime = 1, speed = 1, spread = 20;   // per second, s, m/s, degrees
  float size = 0.3f, growth = 1;                           // m; at the end of its life, times `size`
  Color color, colorEnd{1, 1, 1, 0};
  Vec3 gravity{0}, wind{0};
  float drag = 0, spin = 0;
  int burst = 0, limit = 400;                              // at once when it starts to play
  float duration = 0;                                      // 0: until stopped
  bool additive = false, playOnStart = true, worldSpace = true, destroyWhenDone = false;
  void Play();
  void Stop(bool clear = false);
  void Emit(int count);
  bool isPlaying() const;
  std::shared_ptr<void> state;                             // the particles themselves
};

// A ribbon behind its object: skid marks, light trails.
class Trail : public Component {
 public:
  float width = 0.2f, seconds = 4, step = 0.25f;
  Color color, colorEnd{1, 1, 1, 0};
  bool emitting = true, onGround = false;
  void Clear();
  std::shared_ptr<void> state;
};
}  // namespace engine
