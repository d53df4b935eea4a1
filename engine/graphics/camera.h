#pragma once
#include <memory>
#include <vector>

#include "engine/core/listed.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"

namespace engine {
class Camera : public Listed<Camera> {
 public:
  float fieldOfView = 60;  // vertical, degrees
  float nearPlane = 0.1f, farPlane = 2000;
  float depth = 0;        // lower ones draw first
  Vec2 shift{0};          // of the whole picture; 1 is half the screen
  unsigned layers = ~0u;  // bit per layer
  Color background{0.02f, 0.02f, 0.025f};
  bool clearColor = true;
  std::shared_ptr<Texture> target;  // instead of the window; it keeps the last picture when the camera stops
  bool effects = true;              // takes the full-screen effects along into its target
  static Ref<Camera> Main();        // the active camera tagged "MainCamera", or the first one
  Mat4 View() const;
  Mat4 Projection(float aspect) const;
  Vec3 WorldToScreen(
      Vec3 world) const;  // canvas units from the lower left; z: distance in front of the camera
  void ScreenRay(Vec2 canvasPoint, Vec3& origin, Vec3& direction) const;
};

class MeshRenderer : public Listed<MeshRenderer> {
 public:
  std::shared_ptr<Mesh> mesh;
  // One per part of the mesh. Shared until OwnMaterial() is asked for, then this renderer's own.
  std::vector<std::shared_ptr<Material>> materials;
  Material& OwnMaterial(size_t index = 0);
  void SetMesh(std::shared_ptr<Mesh> mesh);  // also fills `materials` by the names of its parts
  bool castsShadow = true, receivesShadow = true;

 private:
  std::vector<char> own;
};

class Light : public Listed<Light> {
 public:
  enum Kind { kSun, kPoint, kSpot } kind = kPoint;
  Color color;
  float intensity = 1, range = 10, angle = 30;
};

// A bright disc with a halo that fades by its angle to the camera.
class Flare : public Listed<Flare> {
 public:
  Color color;
  float size = 0.4f, brightness = 1;
  bool facing = false;  // seen only from the front
};

// The light of a place: sky, sun, fog, exposure, ground; see content/moods.xml.
class Surroundings : public Listed<Surroundings> {
 public:
  std::string mood = "showroom";
  static Ref<Surroundings> Current();  // the active one that came last
};
}  // namespace engine
