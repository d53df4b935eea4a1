#include <cmath>

#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "engine/graphics/renderables.h"
#include "engine/input/input.h"
#include "engine/ui/widgets.h"
#include "game/presentation/effects/material_property_cache.h"

// Aids for work on scenery and reflections. The scene RenderGallery has them all.
namespace game {
namespace {
using namespace engine;

// Shows all cube maps of its probe but the last, one a frame.
struct CarReflectionsTesting : Behaviour {
  Wired<Object> subject{this, "subject"};
  int cubeNumb = 0;
  void Frame() override {
    auto rProbe = object().Get<ReflectionProbe>();
    if (++cubeNumb >= rProbe->cubeMaps - 1) cubeNumb = 0;
    rProbe->subject = subject;
    rProbe->customBakedTexture = cubeNumb;
  }
};
BEHAVIOUR(CarReflectionsTesting)

// Swings the colour of its renderer between two, without touching the material that others share.
struct MaterialPropertyBlockTest : Behaviour {
  Setting<Color> Color1{this, "Color1"}, Color2{this, "Color2"};
  Setting<float> Speed{this, "Speed", 1}, Offset{this, "Offset"};
  void Frame() override {
    float share = (std::sin(float(Clock::time) * Speed + Offset) + 1) / 2;
    object().Get<MeshRenderer>()->OwnMaterial().colors[MaterialPropertyCache::color] =
        Lerp(*Color1, *Color2, share);
  }
};
BEHAVIOUR(MaterialPropertyBlockTest)

// Gives a copy of a model the baked light of its source, which meshes keep in their vertices.
struct AssignLightMap : Behaviour {
  Wired<Object> sourceObject{this, "sourceObject", false};
  void Created() override {
    if (!sourceObject) return;
    auto sources = sourceObject->GetAllInChildren<MeshRenderer>(),
         own = object().GetAllInChildren<MeshRenderer>();
    for (size_t i = 0; i < sources.size(); ++i) {
      auto mesh = std::make_shared<Mesh>(*own.at(i)->mesh);
      auto& baked = sources[i]->mesh->vertices;
      for (size_t k = 0; k < std::min(baked.size(), mesh->vertices.size()); ++k)
        mesh->vertices[k].light = baked[k].light;
      mesh->uploaded = nullptr;
      own[i]->mesh = mesh;
    }
  }
};
BEHAVIOUR(AssignLightMap)

// The arrow keys show one object of a list after the other.
struct SwitchProbes : Behaviour {
  WiredList<Object> probes{this, "probes"};
  Wired<Text> text{this, "probeText"};
  int probeNumb = 0;
  void Frame() override {
    if (int step = Input::KeyDown("Right") - Input::KeyDown("Left")) {
      probeNumb = std::clamp(probeNumb + step, 0, int(probes.size()) - 1);
      for (auto& probe : probes) probe->SetActive(false);
      probes[size_t(probeNumb)]->SetActive(true);
    }
    text->text = probes[size_t(probeNumb)]->name;
  }
};
BEHAVIOUR(SwitchProbes)

// Holds what was scattered while a place was laid out. The running game has no use for the list.
struct ScatterRoot : Behaviour {
  Setting<std::vector<std::string>> scatteredObjects{this, "scatteredObjects"};
  void Created() override { scatteredObjects.value.clear(); }
};
BEHAVIOUR(ScatterRoot)

// Lines over the whole interface that last one frame, in canvas units from the upper left corner.
struct Drawing : Behaviour {
  struct Rect {
    float x, y, width, height;
  };
  inline static Ref<Drawing> inst;
  inline static std::shared_ptr<Texture> lineTex;

  static void DrawLine(Vec2 pointA, Vec2 pointB, Color color = {}, float width = 1) {
    static constexpr unsigned char kWhite[4] = {255, 255, 255, 255};
    if (!lineTex) lineTex = Texture::FromPixels(1, 1, kWhite);
    auto& holder = Object::Create("Line", &inst->object());
    auto& rectangle = holder.Add<Rectangle>();
    Vec2 way = pointB - pointA;
    rectangle.anchorMin = rectangle.anchorMax = {0, 1};
    rectangle.pivot = {0, 0.5f};
    rectangle.anchoredPosition = {pointA.x, -pointA.y};
    rectangle.sizeDelta = {glm::length(way), width};
    holder.SetLocalEuler({0, 0, std::atan2(-way.y, way.x) / kRadians});
    auto& line = holder.Add<Image>();
    line.texture = lineTex;
    line.color = color;
    line.raycastTarget = false;
    holder.Destroy();
  }
  static void DrawLine(Vec2 pointA, Vec2 pointB, float width) { DrawLine(pointA, pointB, {}, width); }
  static void DrawLine(Rect rect, Color color = {}, float width = 1) {
    DrawLine({rect.x, rect.y}, {rect.x + rect.width, rect.y + rect.height}, color, width);
  }
  static void DrawLine(Rect rect, float width) { DrawLine(rect, {}, width); }

  void Created() override { inst = this; }
  void Frame() override {  // Draws a cross in the middle of the screen.
    DrawLine(Rect{630, 360, 20, 0}, 2);
    DrawLine({640, 350}, {640, 370}, 2);
  }
};
BEHAVIOUR(Drawing)

}  // namespace
}  // namespace game
