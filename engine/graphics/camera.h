#pragma once
#include <memory>

#include "engine/core/listed.h"
#include "engine/graphics/material.h"

namespace engine {
class Camera : public Listed<Camera> {
 public:
  float fieldOfView = 60;  // From the lower to the upper edge of the canvas, in degrees.
  float nearPlane = 0.1f, farPlane = 2000;
  float depth = 0;        // Cameras with a lower depth draw first.
  Vec2 shift{0};          // Moves the whole view; 1 is half the screen.
  float zoom = 1;         // Scales the view, whatever the field of view.
  unsigned layers = ~0u;  // One bit for each layer that it sees.
  Color background{0.02f, 0.02f, 0.025f};
  bool clearColor = true;  // If the first camera of a target doesn't clear, the target starts transparent.
  std::shared_ptr<Texture> target;  // Replaces the window. It keeps the last frame when the camera stops.
  bool effects = true;              // Applies the full-screen effects, also in its target.
  bool flares = true;               // Draws the lens-flare layer.
  bool silhouettes = false;         // Draws only black shapes on white into its target, as a mask.
  static Ref<Camera> Main();        // Returns the active camera tagged "MainCamera", or the first one.
  Mat4 View() const;
  Mat4 Projection(float aspect) const;  // Shows at least what is behind the canvas, in any shape of picture.
  bool Sees(Vec3 middle, Vec3 halfSize) const;  // True if any part of that world box is in view.
  Vec3 WorldToScreen(Vec3 world) const;         // In canvas units from the lower left; z is the depth.
  void ScreenRay(Vec2 canvasPoint, Vec3& origin, Vec3& direction) const;
};

bool IsInFrustum(const Mat4& viewProjection, Vec3 middle, Vec3 halfSize);
}  // namespace engine
