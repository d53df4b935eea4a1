#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/listed.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"

namespace engine {
class MeshRenderer : public Listed<MeshRenderer> {
 public:
  std::shared_ptr<Mesh> mesh;
  // One per part of the mesh. Shared until OwnMaterial() is asked for, then this renderer's own.
  std::vector<std::shared_ptr<Material>> materials;
  Material& OwnMaterial(size_t index = 0);
  void SetMesh(std::shared_ptr<Mesh> mesh);  // also fills `materials` by the names of its parts
  bool castsShadow = true;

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

// Gives everything below `subject` reflections that differ from those of the place as a whole. Its cube maps
// are the place's own as seen from `cubeMaps` points along one stretch of road: the shaders add the posts and
// lamps that pass by there, so none of them has to be baked.
class ReflectionProbe : public Listed<ReflectionProbe> {
 public:
  static constexpr int kOwnCubeMap = -1;
  Ref<Object> subject;
  int cubeMaps = 0;
  int customBakedTexture = kOwnCubeMap;  // the number of the one in use
};

// The light of a place: sky, sun, fog, exposure, ground; see content/moods.xml.
class Surroundings : public Listed<Surroundings> {
 public:
  std::string mood = "showroom";
  static Ref<Surroundings> Current();  // the active one that came last
};
}  // namespace engine
