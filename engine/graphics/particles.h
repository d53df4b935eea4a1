#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"
#include "engine/graphics/material.h"

namespace engine {
// Little squares that face the camera. Effects are templates: "Particles/Smoke" is
// content/Particles/Smoke.xml. They leave along the forward axis of their object.
class Particles : public Behaviour {
 public:
  std::string texture = "soft";                           // a generated one, or a texture path
  float rate = 20, lifetime = 1, speed = 1, spread = 20;  // per second, s, m/s, degrees
  int spokes = 0;                     // they leave across instead, evenly in that many directions
  float rateOverDistance = 0;         // per metre that the object moves
  float size = 0.3f, growth = 1;      // m; at the end of its life, times `size`
  Color color, colorEnd{1, 1, 1, 0};  // at the end of its life, times `color`
  std::vector<Color> colors;          // more colours to pick from, times `color`
  Vec3 gravity{0}, wind{0};
  float drag = 0, spin = 0;       // share of the speed lost a second; degrees a second
  float variation = 0.3f;         // of lifetime, speed and size
  float inherit = 0;              // share of the object's own speed
  float stretch = 0;              // streaks: seconds of their way that they cover
  float fadeIn = 0.1f;            // share of its life
  bool tumble = false;            // turns over like paper
  bool bounce = false;            // off the ground at height 0
  Vec3 box{0};                    // they start anywhere within it (half sizes)
  int burst = 0, limit = 400;     // at once when it starts to play
  float delay = 0, duration = 0;  // duration 0: until stopped
  bool additive = false, playOnStart = true, worldSpace = true, destroyWhenDone = false;
  bool prewarm = false;   // starts as if it had always played
  bool lit = false;       // takes the light of its surroundings
  bool onCanvas = false;  // over the interface, in canvas units

  // Where an effect of that object stands on a canvas: in the middle of the nearest rectangle, plus its own
  // position below that; without a rectangle its position counts in canvas units from the lower left.
  static Mat4 OnCanvas(const Object& object);

  void Play();  // from the start, with all effects below its object
  void Stop(bool clear = false);
  void Emit(int count);
  bool isPlaying() const;  // also while the last ones are still to be seen
  int Count() const;
  void Update(float deltaTime);
  std::shared_ptr<void> state;  // the particles themselves

  int Order() const override { return 100010; }
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;

 protected:
  void OnAttach() override;
  void OnDetach() override;
};

// A ribbon behind its object: skid marks, light trails.
class Trail : public Behaviour {
 public:
  float width = 0.2f, seconds = 4, step = 0.25f;
  Color color, colorEnd{1, 1, 1, 0};  // as of particles
  std::string texture = "ribbon";
  bool emitting = true, onGround = false, additive = false;
  void Clear();
  void Update(float deltaTime);
  std::shared_ptr<void> state;

  int Order() const override { return 100010; }
  void LateFrame() override;
  void Disabled() override { Clear(); }

 protected:
  void OnAttach() override;
  void OnDetach() override;
};
}  // namespace engine
