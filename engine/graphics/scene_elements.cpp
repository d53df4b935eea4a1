#include <pugixml.hpp>

#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"

// The scene elements for cameras and for what they see. Attributes are named after the fields.
//
//   <camera tag="MainCamera" fieldOfView="40" depth="0" layers="0 5" background="#101114"/>
//   <surroundings mood="docks"/>
//   <light kind="sun" color="#FFC27A" intensity="1"/>
//   <probe cubeMaps="260"/>
//   <flare color="1 0.2 0.1" size="0.4" brightness="1" facing="true"/>
//   <box size="2 1 4" material="wall" color="#808080"/>     its origin is the middle of its base
namespace engine {
namespace {
template <class T>
void Read(const pugi::xml_node& node, const char* name, T& field) {
  if (auto attribute = node.attribute(name)) field = Value(attribute.value()).As<T>();
}

void BuildCamera(Object& object, const pugi::xml_node& node) {
  auto& camera = object.Add<Camera>();
  Read(node, "fieldOfView", camera.fieldOfView);
  Read(node, "nearPlane", camera.nearPlane);
  Read(node, "farPlane", camera.farPlane);
  Read(node, "depth", camera.depth);
  Read(node, "background", camera.background);
  Read(node, "clearColor", camera.clearColor);
  Read(node, "effects", camera.effects);
  Read(node, "silhouettes", camera.silhouettes);
  Read(node, "enabled", camera.enabled);
  if (auto layers = node.attribute("layers")) {
    camera.layers = 0;
    for (float layer : Value(layers.value()).As<std::vector<float>>()) camera.layers |= 1u << unsigned(layer);
  }
}

void BuildLight(Object& object, const pugi::xml_node& node) {
  auto& light = object.Add<Light>();
  std::string kind = node.attribute("kind").value();
  light.kind = kind == "sun" ? Light::kSun : kind == "spot" ? Light::kSpot : Light::kPoint;
  Read(node, "color", light.color);
  Read(node, "intensity", light.intensity);
  Read(node, "range", light.range);
  Read(node, "angle", light.angle);
}

void BuildFlare(Object& object, const pugi::xml_node& node) {
  auto& flare = object.Add<Flare>();
  Read(node, "color", flare.color);
  Read(node, "size", flare.size);
  Read(node, "brightness", flare.brightness);
  Read(node, "facing", flare.facing);
}

void BuildBox(Object& object, const pugi::xml_node& node) {
  Vec3 size(1);
  Read(node, "size", size);
  auto mesh = std::make_shared<Mesh>();
  for (int side = 0; side < 6; ++side) {
    Vec3 normal(0), right(0), up(0);
    normal[side / 2] = side & 1 ? 1.f : -1.f;
    up[side / 2 == 1 ? 2 : 1] = 1;
    right = glm::cross(up, normal);
    auto first = uint32_t(mesh->vertices.size());
    for (Vec2 corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}) {
      Vec3 place = (normal - right * corner.x + up * corner.y) * 0.5f + Vec3(0, 0.5f, 0);
      mesh->vertices.push_back({place * size, normal, corner * 0.5f + 0.5f});
    }
    for (uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) mesh->indices.push_back(first + i);
  }
  mesh->parts.push_back({node.attribute("material").as_string("wall"), 0, uint32_t(mesh->indices.size())});
  auto& renderer = object.Add<MeshRenderer>();
  renderer.SetMesh(mesh);
  if (node.attribute("color")) Read(node, "color", renderer.OwnMaterial().colors["_Color"]);
}

[[maybe_unused]] const int sceneElements = [] {
  Elements::Teach("camera", BuildCamera);
  Elements::Teach("light", BuildLight);
  Elements::Teach("flare", BuildFlare);
  Elements::Teach("box", BuildBox);
  Elements::Teach("probe", [](Object& object, const pugi::xml_node& node) {
    Read(node, "cubeMaps", object.Add<ReflectionProbe>().cubeMaps);
  });
  Elements::Teach("surroundings", [](Object& object, const pugi::xml_node& node) {
    Read(node, "mood", object.Add<Surroundings>().mood);
  });
  return 0;
}();
}  // namespace
}  // namespace engine
