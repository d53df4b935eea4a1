#pragma once
#include <memory>

#include "engine/core/listed.h"
#include "engine/graphics/material.h"

namespace engine {
class Camera : public Listed<Camera> {
 public:
  float fieldOfView = 60;  // vertical, degrees
  float nearPlane = 0.1f, farPlane = 2000;
  float depth = 0;        // lower ones draw first
  Vec2 shift{0};          // of the whole view; 1 is half the screen
  float zoom = 1;         // scales the view, whatever the field of view
  unsigned layers = ~0u;  // bit per layer
  Color background{0.02f, 0.02f, 0.025f};
  bool clearColor = true;
  std::shared_ptr<Texture> target;  // instead of the window; it keeps the last frame when the camera stops
  bool effects = true;              // takes the full-screen effects along into its target
  bool flares = true;               // the lens-flare layer
  bool silhouettes = false;         // Draws only black shapes on white into its target, as a mask.
  static Ref<Camera> Main();        // the active camera tagged "MainCamera", or the first one
  Mat4 View() const;
  Mat4 Projection(float aspect) const;
  bool Sees(Vec3 middle, Vec3 halfSize) const;  // any part of that box in the world
  Vec3 WorldToScreen(
      Vec3 world) const;  // canvas units from the lower left; z: distance in front of the camera
  void ScreenRay(Vec2 canvasPoint, Vec3& origin, Vec3& direction) const;
};

bool IsInFrustum(const Mat4& viewProjection, Vec3 middle, Vec3 halfSize);
}  // namespace engine
