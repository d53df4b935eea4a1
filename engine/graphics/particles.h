#pragma once
#include <string>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/core/curve.h"
#include "engine/graphics/material.h"

namespace engine {
// Emits small quads that face the camera, along the forward axis of its object. Effects are templates:
// "Particles/Smoke" is content/Particles/Smoke.xml.
class Particles : public Behaviour {
 public:
  std::string texture = "soft";                           // A generated sprite or a texture path.
  float rate = 20, lifetime = 1, speed = 1, spread = 20;  // per second, s, m/s, degrees
  int spokes = 0;                     // Above 0, particles leave sideways in that many directions.
  float rateOverDistance = 0;         // Particles per metre that the object moves.
  float size = 0.3f, growth = 1;      // In metres; `growth` multiplies the size by the end of a life.
  Color color, colorEnd{1, 1, 1, 0};  // `colorEnd` multiplies the colour by the end of a life.
  std::vector<Color> colors;          // Each particle picks one, which multiplies `color`.
  Vec3 gravity{0}, wind{0};
  float drag = 0, spin = 0;       // The share of speed lost per second, and degrees per second.
  float variation = 0.3f;         // The random spread of lifetime, speed and size.
  float inherit = 0;              // The share of the object's velocity that particles take along.
  float stretch = 0;              // Stretches a particle over this many seconds of its path.
  float fadeIn = 0.1f;            // As a share of its life.
  bool tumble = false;            // Particles turn over like paper.
  bool bounce = false;            // Particles bounce off the ground at height 0.
  Vec3 box{0};                    // Half the size of the box in which particles start.
  int burst = 0, limit = 400;     // `burst` particles are emitted at once at the start.
  float delay = 0, duration = 0;  // With a duration of 0 it plays until it is stopped.
  bool additive = false, playOnStart = true, worldSpace = true, destroyWhenDone = false;
  bool prewarm = false;   // Starts as if it had already been playing.
  bool lit = false;       // Particles are lit by the scene.
  bool onCanvas = false;  // Drawn over the interface, in canvas units.

  // Returns the canvas position of an effect on that object: the middle of the nearest rectangle above it,
  // plus its local position. Without a rectangle, its position counts from the lower left.
  static Mat4 OnCanvas(const Object& object);

  void Play();  // Restarts this effect and all below its object. What is in the air lives on.
  void Stop(bool clear = false);
  void Emit(int count);
  bool isPlaying() const;  // True until the last particle is gone.
  int Count() const;
  void Update(float deltaTime);
  std::shared_ptr<void> state;  // The live particles.

  int Order() const override { return 100010; }
  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;

 protected:
  void OnAttach() override;
  void OnDetach() override;
};

// Draws a ribbon behind its object, such as a skid mark or a light trail.
class Trail : public Behaviour {
 public:
  float width = 0.2f, seconds = 4, step = 0.25f;
  Color color, colorEnd{1, 1, 1, 0};  // These work as in Particles.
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
