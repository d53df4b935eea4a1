#include "game/models/strip.h"

#include <pugixml.hpp>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/planar_reflections.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/screen_effects.h"
#include "engine/scene/templates.h"
#include "engine/storage/files.h"
#include "engine/ui/widgets.h"
#include "game/constants.h"
#include "game/models/letters.h"
#include "game/models/pieces.h"
#include "game/models/scenery.h"
#include "game/presentation/scenery/props.h"
#include "game/state/gms.h"

namespace game {
using namespace engine;

namespace {
constexpr float kTowerZ = 9, kBlock = 80;

struct LampKind {
  const char* name;
  float height, radius;
  Color color;
};
constexpr LampKind kLampKinds[Strip::kLamps] = {
    {"PreStage", 2.50f, 0.045f, {1, 0.85f, 0.5f}}, {"Stage", 2.36f, 0.045f, {1, 0.85f, 0.5f}},
    {"Amber0", 2.10f, 0.098f, {1, 0.20f, 0.01f}},  {"Amber1", 1.84f, 0.098f, {1, 0.20f, 0.01f}},
    {"Amber2", 1.58f, 0.098f, {1, 0.20f, 0.01f}},  {"Green", 1.30f, 0.098f, {0.01f, 0.85f, 0.06f}},
    {"Red", 1.04f, 0.098f, {1, 0.02f, 0.02f}},
};

void AddQuad(Mesh& mesh, Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color) {
  Vec3 normal = glm::normalize(glm::cross(b - a, c - a));
  uint32_t first = uint32_t(mesh.vertices.size());
  for (Vec3 p : {a, b, c, d}) mesh.vertices.push_back({p, normal, {0, 0}, color, 1});
  for (uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
}

// Adds the figures of a light board that face the start; `at` is the middle of their lower edge.
void AddFigures(Mesh& mesh, const std::string& text, Vec3 at, float height, Color color) {
  constexpr float kAdvance = 0.87f, kWidth = 0.5f, kPoint = 0.4f, kBar = Letters::kStroke;
  const float size = height / (1 + kBar);
  float length = 0;
  for (char c : text) length += c == '.' ? kPoint : kAdvance;
  at += Vec3(-length / 2, kBar / 2, 0) * size;
  for (char c : text) {
    float advance = c == '.' ? kPoint : kAdvance, left = ((c == '.' ? 0 : kWidth) - advance) / 2;
    auto first = uint32_t(mesh.vertices.size());
    AddQuad(mesh, at + Vec3(0, -kBar, 0) * size, at + Vec3(0, 1 + kBar, 0) * size,
            at + Vec3(advance, 1 + kBar, 0) * size, at + Vec3(advance, -kBar, 0) * size, color);
    for (uint32_t i = first; i < first + 4; ++i) {
      Vec2 corner = Vec2(mesh.vertices[i].position - at) / size;
      mesh.vertices[i].uv = Letters::Place(c == '.' ? c : char(c - '0' + 'a'), corner + Vec2(left, 0));
    }
    at.x += advance * size;
  }
}

// Rain falls around the camera only, and on its lens; at speed it comes from ahead.
class Weather : public Behaviour {
 public:
  float strength = 1;
  Vec2 roof{0};  // The stretch of the strip that stays dry.

  int Order() const override { return 100005; }  // After the camera rig, before the particles.
  void Started() override {
    drops = Templates::Create("Particles/Rain", &object());
    splashes = Templates::Create("Particles/Splashes", &object());
    lens = Templates::Create("scenes/parts/LensRain", &object())->GetInChildren<Rain>();
    lens->wetness = 0;
  }
  void LateFrame() override {
    auto camera = Camera::Main();
    if (!camera || !drops || !splashes || Clock::deltaTime <= 0) return;
    Vec3 at = camera->object().Position(), way = at - last;
    last = at;
    constexpr float kFastest = 200;  // m/s. No camera drives faster; it has cut to another shot.
    if (glm::length(way) > kFastest * Clock::deltaTime) way = Vec3(0);
    Vec3 fall = Vec3(0, -11, 0) - way / Clock::deltaTime;
    float falling = at.z > roof.x && at.z < roof.y ? 0 : strength;
    lens->wetness = MoveTowards(lens->wetness, falling, Clock::deltaTime);
    drops->SetPosition(at + camera->object().Forward() * 4.f);
    drops->SetRotation(LookRotation(fall, {0, 0, 1}));
    splashes->SetPosition(
        {at.x + camera->object().Forward().x * 6, 0.02f, at.z + camera->object().Forward().z * 6});
    auto rain = drops->Get<Particles>();
    rain->speed = glm::length(fall);
    rain->lifetime = 8 / rain->speed;
    rain->rate = 1500 * falling * falling / rain->lifetime;
    splashes->Get<Particles>()->rate = 420 * falling;
  }

 private:
  Ref<Object> drops, splashes;
  Ref<Rain> lens;
  Vec3 last{0};
};

MeshRenderer& Show(Object& parent, const char* name, std::shared_ptr<Mesh> mesh) {
  auto& renderer = Object::Create(name, &parent).Add<MeshRenderer>();
  renderer.SetMesh(std::move(mesh));
  return renderer;
}

MeshRenderer& ShowFloor(Object& parent, const char* name, std::shared_ptr<Mesh> mesh) {
  auto& renderer = Show(parent, name, std::move(mesh));
  renderer.castsShadow = false;
  renderer.object().Add<PlanarReflections>().m_ClipPlaneOffset = 0;
  return renderer;
}
}  // namespace

class StripBuilder {
 public:
  StripBuilder(Object& into, const pugi::xml_node& data)
      : into(into),
        data(data),
        strip(into.Add<Strip>()),
        scenery(into, kBlock, data.attribute("seed").as_uint(1)) {}

  void Build() {
    into.Add<Surroundings>().mood = data.attribute("mood").value();
    strip.timeColors[0] = strip.timeColors[1] = {1, 0.25f, 0.05f};
    if (auto colors = data.attribute("timeLeft")) strip.timeColors[0] = Value(colors.value()).As<Color>();
    if (auto colors = data.attribute("timeRight")) strip.timeColors[1] = Value(colors.value()).As<Color>();
    Ground();
    Tower();
    DistanceBoards();
    strip.finish = Object::Create("Finish", &into);
    strip.finish->localPosition.z = kQuarterMile;
    Gantry(*strip.finish, 6.5f, "FINISH");
    Scenery around(*strip.finish, 1e6f, 2);  // These pieces move with the finish line.
    BuildPieces(around, data.child("finish"));
    around.Finish();
    for (float distance : {kQuarterMile, kHalfMile}) scenery.KeepClear(around, distance);
    if (data.attribute("timeGantry").as_bool()) {
      auto& gantry = Object::Create("TimeGantry", &into);
      gantry.localPosition.z = 46;
      Gantry(gantry, 5.6f, "");
    }
    auto roof = Value(data.attribute("roof").value()).As<Vec2>();
    strip.ground->OwnMaterial().vectors["_Roof"] = Vec4(roof, 0, 0);
    if (float strength = data.attribute("rain").as_float(); strength > 0) {
      auto& rain = Object::Create("Weather", &into).Add<Weather>();
      rain.strength = strength;
      rain.roof = roof;
    }
    BuildPieces(scenery, data);
    scenery.Finish();
    into.Add<CarsParked>();
    strip.DrawTimes();
    for (int lane = 0; lane < 2; ++lane)
      for (int lamp = 0; lamp < Strip::kLamps; ++lamp)
        strip.Light(lane, Strip::Lamp(lamp), lamp <= Strip::kStage);
  }

 private:
  void Ground() {
    auto mesh = std::make_shared<Mesh>();
    // From the height of the intro's camera, less of it would end before the horizon.
    const float across[] = {-1500, -60, -6, 6, 60, 1500};
    for (float z = -1920; z < 2100; z += 60)
      for (int i = 0; i < 5; ++i) {
        float l = across[i], r = across[i + 1];
        AddQuad(*mesh, {l, 0, z}, {l, 0, z + 60}, {r, 0, z + 60}, {r, 0, z}, {});
      }
    mesh->parts = {{"ground", 0, uint32_t(mesh->indices.size())}};
    strip.ground = ShowFloor(into, "Ground", mesh);
  }

  void Tower() {
    auto& tree = Object::Create("Tree", &into);
    tree.localPosition.z = kTowerZ;
    Scenery s(tree, 1e6f, 1);
    s.Paint("steel", {0.03f, 0.03f, 0.032f});
    s.Box({-0.30f, 0, -0.2f}, {0.30f, 0.14f, 0.2f});
    s.Post({0, 0.1f, 0}, {0, 0.9f, 0}, 0.06f, 0.06f);
    s.Paint("panel", {0.018f, 0.018f, 0.02f}, 1);
    s.Box({-0.36f, 0.85f, -0.09f}, {0.36f, 2.65f, 0.07f});
    s.Paint("steel", {0.22f, 0.22f, 0.23f}, 1);
    for (float x : {-0.385f, 0.36f}) s.Box({x, 0.82f, -0.12f}, {x + 0.025f, 2.66f, 0.08f});
    s.Box({-0.012f, 0.87f, -0.11f}, {0.012f, 2.63f, -0.09f});
    s.Paint("panel", {0.55f, 0.04f, 0.03f}, 1);
    s.Box({-0.42f, 2.65f, -0.14f}, {0.42f, 2.88f, 0.09f});
    s.Tint({0.8f, 0.8f, 0.78f});
    s.Write("MV2", {-Scenery::Width("MV2", 0.13f) / 2, 2.70f, -0.15f}, {1, 0, 0}, {0, 1, 0}, 0.13f);

    auto& lamps = Object::Create("TowerLamp", &tree);
    lamps.localPosition.z = -0.09f;
    auto mesh = std::make_shared<Mesh>();
    for (int lane = 0; lane < 2; ++lane) {
      auto& side = Object::Create(lane ? "Right" : "Left", &lamps);
      for (auto& kind : kLampKinds) {
        Vec3 middle(lane ? 0.19f : -0.19f, kind.height, 0);
        uint32_t first = uint32_t(mesh->indices.size());
        Lens(*mesh, middle, kind.radius, kind.color);
        mesh->parts.push_back({"towerlamp", first, uint32_t(mesh->indices.size()) - first});
        auto& glow = Object::Create(kind.name, &side);
        glow.localPosition = middle + Vec3(0, 0, -0.1f);
        glow.SetLocalEuler({0, 180, 0});  // It faces the cars.
        auto& flare = glow.Add<Flare>();
        flare.color = kind.color;
        flare.size = kind.radius * 6.5f;
        flare.brightness = 0.55f;
        flare.facing = true;
        glow.SetActive(false);
        strip.glows.push_back(glow);
        // A hood over each, so that the sun doesn't light it.
        s.Paint("panel", {0.018f, 0.018f, 0.02f}, 1);
        for (int i = 0; i < 5; ++i) {
          float a = kPi * float(i) / 5, b = kPi * float(i + 1) / 5, r = kind.radius * 1.12f,
                depth = kind.radius * 0.9f;
          Vec3 p(middle.x + r * std::cos(a), kind.height + r * std::sin(a), -0.09f);
          Vec3 q(middle.x + r * std::cos(b), kind.height + r * std::sin(b), -0.09f), out(0, 0, -depth);
          s.Quad(p, q, q + out, p + out);
          s.Quad(p + out, q + out, q, p, 0.6f, 0.6f);
        }
      }
    }
    auto& renderer = lamps.Add<MeshRenderer>();
    renderer.SetMesh(mesh);
    strip.lamps = renderer;
    tree.Add<MeshRenderer>().SetMesh(s.TakeMesh());
    tree.Add<Animator>();
    tree.Add<Tree>();
  }

  static void Lens(Mesh& mesh, Vec3 middle, float radius, Color color) {
    constexpr int kSides = 14;
    const Vec2 profile[] = {{1, 0}, {0.9f, 0.4f}, {0.5f, 0.58f}, {0, 0.6f}};
    uint32_t first = uint32_t(mesh.vertices.size());
    for (Vec2 ring : profile)
      for (int i = 0; i <= kSides; ++i) {
        float angle = float(i) * 2 * kPi / kSides;
        Vec3 out(std::cos(angle), std::sin(angle), 0);
        mesh.vertices.push_back({middle + (out * ring.x - Vec3(0, 0, ring.y)) * radius,
                                 glm::normalize(out * ring.x - Vec3(0, 0, 0.4f + ring.y)),
                                 {0, 0},
                                 color,
                                 1});
      }
    for (uint32_t ring = 0; ring < 3; ++ring)
      for (uint32_t i = 0; i < kSides; ++i) {
        uint32_t a = first + ring * (kSides + 1) + i, b = a + kSides + 1;
        for (uint32_t k : {a, b, b + 1, a, b + 1, a + 1}) mesh.indices.push_back(k);
      }
  }

  void DistanceBoards() {
    for (int hundred = 1; hundred <= 8; ++hundred) {
      auto figures = std::make_shared<Mesh>();
      for (int side : {-1, 1}) {
        Vec3 at(7.3f, 0, float(hundred) * 100);
        scenery.Place(at, side);
        scenery.Paint("steel", {0.2f, 0.2f, 0.21f});
        for (float x : {-0.7f, 0.7f}) scenery.Post({x, 0, 0.05f}, {x, 1.6f, 0.05f}, 0.04f, 0.04f, 6);
        scenery.Paint("panel", {0.02f, 0.02f, 0.025f}, 1);
        scenery.Box({-1, 1.5f, -0.05f}, {1, 2.6f, 0.02f});
        scenery.Paint("steel", {0.3f, 0.3f, 0.31f}, 1);
        scenery.Box({-1.03f, 2.6f, -0.07f}, {1.03f, 2.64f, 0.03f});
        scenery.Box({-1.03f, 1.46f, -0.07f}, {1.03f, 1.5f, 0.03f});
        AddFigures(*figures, std::to_string(hundred * (GMS::kph ? 100 : 110)),  // metres or yards
                   {at.x * float(side), 1.68f, at.z - 0.11f}, 0.74f, {1, 0.55f, 0.12f});
      }
      figures->parts = {{"digits", 0, uint32_t(figures->indices.size())}};
      Show(into, "DistanceFigures", figures).castsShadow = false;
    }
  }

  void Gantry(Object& at, float height, const std::string& banner) {
    Scenery s(at, 1e6f, 1);
    Color paint(0.32f, 0.33f, 0.35f);
    if (auto color = data.attribute("gantry")) paint = Value(color.value()).As<Color>();
    s.Paint("steel", paint);
    const float deep = 0.68f, tall = 0.85f;
    for (float side : {-1.f, 1.f}) {
      float x = side * 6.95f;
      for (float z : {0.f, deep})
        for (float dx : {-0.3f, 0.3f}) s.Post({x + dx, 0, z}, {x + dx, height + tall, z}, 0.06f, 0.06f, 6);
      s.Box({x - 0.5f, 0, -0.25f}, {x + 0.5f, 0.22f, deep + 0.25f});
    }
    for (float y : {height, height + tall})
      for (float z : {0.f, deep}) s.Post({-7.25f, y, z}, {7.25f, y, z}, 0.06f, 0.06f, 6);
    s.Paint("wire", paint);
    for (float side : {-1.f, 1.f})
      for (float x = side * 6.95f, y = 0.5f; y < height - 0.4f; y += 1.2f) {
        s.Beam({x - 0.3f, y, 0}, {x + 0.3f, y + 0.6f, 0}, 0.05f);
        s.Beam({x + 0.3f, y + 0.6f, 0}, {x - 0.3f, y + 1.2f, 0}, 0.05f);
        s.Beam({x - side * 0.3f, y, 0}, {x - side * 0.3f, y + 1.1f, deep}, 0.05f);
      }
    for (int i = 0; i < 12; ++i) {
      float x = -7 + float(i) * 7 / 6, up = i & 1 ? tall : 0;
      for (float z : {0.f, deep}) s.Beam({x, height + up, z}, {x + 7.f / 6, height + tall - up, z}, 0.05f);
      s.Beam({x, height, 0}, {x + 7.f / 6, height, deep}, 0.04f);
    }
    for (float x : {-3.2f, 3.2f}) {
      s.Paint("panel", {0.012f, 0.012f, 0.014f}, 1);
      s.Box({x - 2.2f, height - 0.1f, -0.24f}, {x + 2.2f, height + 0.95f, -0.08f});
      s.Paint("steel", paint, 1);
      s.Box({x - 2.26f, height + 0.95f, -0.27f}, {x + 2.26f, height + 1.01f, -0.06f});
      s.Box({x - 2.26f, height - 0.16f, -0.27f}, {x + 2.26f, height - 0.1f, -0.06f});
    }
    if (!banner.empty()) {
      s.Paint("panel", {0.70f, 0.70f, 0.68f}, 1);
      // It reaches so far down that no slit of sun is left between its shadow and that of the rails.
      s.Box({-7.2f, height + 1.22f, -0.05f}, {7.2f, height + 2.35f, 0.05f});
      s.Tint({0.5f, 0.03f, 0.03f});
      s.Write(banner, {-Scenery::Width(banner, 0.7f) / 2, height + 1.45f, -0.07f}, {1, 0, 0}, {0, 1, 0},
              0.7f);
      for (int i = 0; i < 24; ++i)  // The banner is chequered at both ends.
        for (int row = 0; row < 4; ++row) {
          int column = i % 12;
          if ((column + row) & 1) continue;
          float x = (i < 12 ? -7.15f : 3.85f) + float(column) * 0.275f,
                y = height + 1.25f + float(row) * 0.275f;
          s.Tint({0.02f, 0.02f, 0.02f});
          s.Quad({x, y, -0.06f}, {x, y + 0.275f, -0.06f}, {x + 0.275f, y + 0.275f, -0.06f},
                 {x + 0.275f, y, -0.06f});
        }
      s.Paint("steel", paint, 1);
      for (float x : {-6.9f, 0.f, 6.9f})
        s.Post({x, height + tall, 0.1f}, {x, height + 2.35f, 0.1f}, 0.05f, 0.05f, 6);
    }
    s.Finish();
    auto& times = Show(at, "Times", std::make_shared<Mesh>());
    // Closer to the panel, their depths would fight as soon as the gantry is 100 m away.
    times.object().localPosition = {0, height + 0.07f, -0.36f};
    times.castsShadow = false;
    strip.boards.push_back(times);
  }

  Object& into;
  const pugi::xml_node& data;
  Strip& strip;
  Scenery scenery;
};

void Strip::Created() { inst = this; }

void Strip::Started() {
  if (!distanceGiven) SetDistance(GMS::distance);
}

void Strip::SetDistance(float metres) {
  distanceGiven = true;
  finish->localPosition.z = metres;
  ground->OwnMaterial().floats["_Length"] = metres;  // This moves the chequers on the asphalt.
}

void Strip::Light(int lane, Lamp lamp, bool on) {
  if (!lamps) return;  // The tower is gone once the race has started.
  size_t index = size_t(lane * kLamps + lamp);
  float strength = on ? 2.2f : 0;
  auto& material = lamps->OwnMaterial(index);
  material.colors["_Emission"] = {strength, strength, strength};
  material.colors["_Color"] = on ? Color() : Color(0.35f, 0.35f, 0.35f);
  glows[index]->SetActive(on);
}

void Strip::ShowTime(int lane, const std::string& figures) {
  if (times[lane] == figures) return;
  times[lane] = figures;
  DrawTimes();
}

void Strip::DrawTimes() {
  for (auto& board : boards) {
    auto mesh = std::make_shared<Mesh>();
    for (int lane = 0; lane < 2; ++lane)
      AddFigures(*mesh, times[lane], {lane ? 3.2f : -3.2f, 0, 0}, 0.72f, timeColors[lane]);
    mesh->parts = {{"digits", 0, uint32_t(mesh->indices.size())}};
    board->SetMesh(mesh);
  }
}

namespace {
bool Read(const std::string& path, pugi::xml_document& document) {
  std::string file = Files::Content("Scenery" + path.substr(path.rfind('/')) + ".xml");
  auto result = document.load_file(file.c_str());
  if (!result) Log::Error(file + ": " + result.description());
  return result;
}

[[maybe_unused]] const int stripsProvided = [] {
  Templates::Provide("Strips/Strip", [](const std::string& path, Object& into) {
    pugi::xml_document document;
    if (!Read(path, document)) return false;
    StripBuilder(into, document.document_element()).Build();
    return true;
  });
  // Any other location with a flat floor, by default a room with a polished one. A car stands at z = 0 and
  // drives in from negative z.
  Templates::Provide("Strips/", [](const std::string& path, Object& into) {
    pugi::xml_document document;
    if (!Read(path, document)) return false;
    auto room = document.document_element();
    into.Add<Surroundings>().mood = room.attribute("mood").as_string("showroom");
    float from = room.attribute("from").as_float(-60), to = room.attribute("to").as_float(30),
          half = room.attribute("width").as_float(60) / 2;
    auto mesh = std::make_shared<Mesh>();
    AddQuad(*mesh, {-half, 0, from}, {-half, 0, to}, {half, 0, to}, {half, 0, from}, {});
    mesh->parts = {{room.attribute("floor").as_string("floor"), 0, uint32_t(mesh->indices.size())}};
    ShowFloor(into, "Floor", mesh);
    Scenery scenery(into, std::max(to - from, 1000.f), 1);
    BuildPieces(scenery, room);
    scenery.Finish();
    for (auto group : room.children()) {  // A group becomes an object of its name, which can be hidden.
      if (!group.first_child()) continue;
      Scenery pieces(Object::Create(group.name(), &into), std::max(to - from, 1000.f), 1);
      BuildPieces(pieces, group);
      pieces.Finish();
    }
    return true;
  });
  return 0;
}();
}  // namespace
}  // namespace game
