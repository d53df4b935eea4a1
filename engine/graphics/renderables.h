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
  // One for each part of the mesh. They are shared until OwnMaterial() makes a copy for this renderer.
  std::vector<std::shared_ptr<Material>> materials;
  Material& OwnMaterial(size_t index = 0);
  void SetMesh(std::shared_ptr<Mesh> mesh);  // Also looks up the materials of its parts.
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
  bool facing = false;  // It is seen only from the front.
  float apart = 0;      // The distance between the two lamps of a pair, which shine alike.
};

// Gives everything below `subject` reflections of its own. Its cube maps show the location from `cubeMaps`
// points along a stretch of road. None of them is baked: the shaders add passing posts and lamps to the
// location's cube map.
class ReflectionProbe : public Listed<ReflectionProbe> {
 public:
  static constexpr int kOwnCubeMap = -1;
  Ref<Object> subject;
  int cubeMaps = 0;
  int customBakedTexture = kOwnCubeMap;  // The index of the cube map in use.
};

// Selects the sky, sun, fog, exposure and ground of a scene from content/moods.xml.
class Surroundings : public Listed<Surroundings> {
 public:
  std::string mood = "showroom";
  static Ref<Surroundings> Current();  // Returns the newest active one.
};
}  // namespace engine
