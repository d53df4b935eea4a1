#include <charconv>
#include <future>
#include <list>

#include "engine/core/behaviour.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/scenes.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/constants.h"
#include "game/models/car_model.h"
#include "game/models/paint_job.h"
#include "game/models/wheel.h"
#include "game/presentation/effects/set_car_textures.h"

namespace game {
using engine::Material;
using engine::MeshRenderer;
using engine::Object;
using engine::Texture;

namespace {
constexpr int kBodyLayer = 24;  // A spoiler can stand on what is on this layer.
constexpr int kFirstCarWithNeon = 22;

// The renderers of a body and the materials that each one draws.
const struct {
  const char* name;
  std::vector<std::string_view> materials;
} kParts[] = {
    {"", {"paint"}},
    {"Interior", {"seat", "dark"}},
    {"Standard", {"glass", "black", "gloss", "rubber", "mesh", "clear"}},
    {"Textured", {"lamp", "drl", "headlight", "tail", "indicator", "plate", "carbon", "caliper"}},
    {"Chrome", {"chrome", "metal"}},
};

std::shared_ptr<const CarModel> Make(int car, std::launch baking) {
  auto model = std::make_shared<CarModel>();
  Body body = BuildBody(PlanOf(car));
  std::vector<engine::Mesh*> meshes;
  for (auto& part : kParts) {
    auto mesh = body.shape.ToMesh([&](int material) {
      return std::find(part.materials.begin(), part.materials.end(), MaterialName(material)) !=
             part.materials.end();
    });
    if (mesh->indices.empty()) continue;
    model->parts.push_back({part.name, mesh});
  }
  if (!body.lip.faces.empty()) model->parts.push_back({"Lip", body.lip.ToMesh()});
  for (auto& part : model->parts) meshes.push_back(part.mesh.get());
  std::vector<Footprint> tyres;
  Shape blockers = body.shape;
  for (auto& axle : body.axles)
    for (float side : {-1.f, 1.f}) {
      Vec3 middle(side * axle.wheelX, axle.radius, axle.z), half(axle.tyre * 0.5f, 0, 0);
      blockers.Tube(middle - half, middle + half, axle.radius, MaterialNumber("tire"), 16);
      tyres.push_back({{middle.x, middle.z}, {axle.tyre * 0.5f, axle.radius * 0.45f}});
    }
  BakeLight(meshes, blockers, true, 200, baking);
  model->ground = CastOnGround(body.shape, tyres);
  model->shadow = Texture::FromPixels(GroundShadow::kWidth, GroundShadow::kHeight, model->ground.rgba.data());
  body.shape = {}, body.lip = {};
  model->body = std::move(body);
  return model;
}

struct Known {
  int car;
  std::shared_future<std::shared_ptr<const CarModel>> model;
};

// The car that was wanted last comes first.
std::list<Known>& Latest() {
  static auto latest = [] {
    DesignOf(PlanOf(0));  // Its tables have to outlive the threads that read them.
    return std::list<Known>();
  }();
  return latest;
}

bool Recall(int car) {
  auto& latest = Latest();
  auto it = std::ranges::find(latest, car, &Known::car);
  if (it != latest.end()) latest.splice(latest.begin(), latest, it);
  return it != latest.end();
}

void Remember(int car, std::launch how, std::launch baking) {
  constexpr size_t kKept = 8;
  Latest().push_front({car, std::async(how, Make, car, baking).share()});
  if (Latest().size() > kKept) Latest().pop_back();
}

Object& Child(Object& parent, const char* name, Vec3 at = Vec3(0)) {
  auto& child = Object::Create(name, &parent);
  child.localPosition = at;
  return child;
}

// Adds a behaviour by its name, as a scene file does.
void Give(Object& object, const char* behaviour) {
  auto& all = engine::BehaviourClass::All();
  if (auto it = all.find(behaviour); it != all.end()) object.Attach(it->second.make());
}

// A flat sheet on the ground; uv runs with x and z.
std::shared_ptr<engine::Mesh> Sheet(Vec2 half, const char* material) {
  auto mesh = std::make_shared<engine::Mesh>();
  for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
    mesh->vertices.push_back(
        {{(corner.x * 2 - 1) * half.x, 0, (corner.y * 2 - 1) * half.y}, {0, 1, 0}, corner});
  mesh->indices = {0, 1, 2, 0, 2, 3};
  mesh->parts = {{material, 0, 6}};
  return mesh;
}

// On each side smoke rises while the car idles, along all of its stacks, and each of them burns with nitro.
void AddExhausts(const Body& b, Object& shell) {
  Object& exhaust = Child(shell, "Exhaust");
  std::vector<Body::Stack> ends = b.stacks;
  if (ends.empty()) {
    Vec3 pipe = b.pipes.empty() ? Vec3(0.5f, b.sill + 0.1f, b.tailZ) : b.pipes.front();
    ends = {{pipe, pipe - Vec3(0, 0, 1)}};
  }
  Vec3 middle = (ends.front().end + ends.back().end) * 0.5f, half = ends.front().end - middle;
  for (float side : {-1.f, 1.f}) {
    if (side > 0 && std::abs(middle.x) < 0.01f) break;  // A pipe in the middle has no twin.
    Vec3 mirror(side, 1, 1);
    auto turn = [&](const Body::Stack& stack) {
      return engine::LookRotation((stack.end - stack.away) * mirror);
    };
    if (auto smoke = engine::Templates::Create("Particles/ExhaustSmoke", &exhaust)) {
      smoke->localPosition = middle * mirror;
      smoke->localRotation = turn(ends.front()) * smoke->localRotation;
      smoke->Get<engine::Particles>()->box = glm::abs(glm::inverse(smoke->localRotation) * (half * mirror));
    }
    auto& fire = Child(shell, "Nitro").Add<engine::Particles>();
    fire.object().tag = "Nitro Particles";
    fire.rate = 0;  // It only starts the flames below it.
    for (auto& end : ends)
      if (auto flame = engine::Templates::Create("Particles/NitroFlames", &fire.object())) {
        flame->localPosition = end.end * mirror;
        flame->localRotation = turn(end) * flame->localRotation;
      }
    for (auto& flame : fire.object().GetAllInChildren<engine::Particles>())
      flame->playOnStart = false, flame->Stop(true);
  }
  Give(exhaust, "CarExhaustEffect");
  Give(exhaust, "EngineSound");
}

// The driver's name, written on the plate.
void AddPlate(const Body& b, Object& shell) {
  Object& plate = Child(shell, "LicensePlate", b.plate);
  plate.localRotation = engine::LookRotation(-b.plateNormal);
  plate.localScale = Vec3(0.001f);
  plate.Add<engine::Rectangle>().sizeDelta = {440, 110};
  auto& canvas = plate.Add<engine::Canvas>();
  canvas.mode = engine::Canvas::kWorld;
  canvas.depthTest = true;
  auto& text = plate.Add<engine::Text>();
  text.plain = text.capitals = true;
  text.wrap = false;
  text.style = "heading";
  text.fontSize = 84;
  text.minSize = 40;  // The longest name must fit.
  text.align = engine::Text::kCenter;
  text.color = engine::Color::Hex(0x17181C);
  text.raycastTarget = false;
}

// Adds the light trails behind the tail lamps, and the pools of light on the road.
void AddStreaks(const Body& b, Object& shell, Object& ground) {
  // uv.x runs along the sheet.
  auto sheet = [](Vec3 from, Vec3 to, Vec3 half, Vec3 widening, engine::Mesh& mesh) {
    uint32_t first = uint32_t(mesh.vertices.size());
    for (Vec2 uv : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
      mesh.vertices.push_back(
          {from + (to - from) * uv.x + (half + widening * uv.x) * (uv.y * 2 - 1), {0, 1, 0}, uv});
    for (uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
  };
  auto finish = [](Object& holder, std::shared_ptr<engine::Mesh> mesh, engine::Color color) -> MeshRenderer& {
    mesh->parts = {{"streak", 0, uint32_t(mesh->indices.size())}};
    auto& renderer = holder.Add<MeshRenderer>();
    renderer.SetMesh(std::move(mesh));
    renderer.OwnMaterial().colors["_Color"] = color;
    renderer.castsShadow = false;
    return renderer;
  };
  Vec3 lamp = b.tailLight, end(0, 0, -6);
  auto behind = std::make_shared<engine::Mesh>();
  for (float side : {-1.f, 1.f})
    for (Vec3 half : {Vec3(0.05f, 0, 0), Vec3(0, 0.035f, 0)})
      sheet(lamp * Vec3(side, 1, 1), lamp * Vec3(side, 1, 1) + end, half, Vec3(0), *behind);
  Object& trails = Child(shell, "Trails");
  // It is shown once the car moves.
  finish(Child(trails, "Trail"), behind, {1, 0.25f, 0.18f}).enabled = false;
  Give(trails, "MyTrailEffect");

  Object& lights = Child(ground, "CarLights");
  for (bool front : {true, false}) {
    auto pool = std::make_shared<engine::Mesh>();
    for (float side : {-1.f, 1.f}) {
      Vec3 at = (front ? b.headlight : b.tailLight) * Vec3(side, 0, 1);
      at.z += front ? -0.6f : 0.4f;  // It begins out of sight, below the car.
      sheet(at, at + Vec3(side * 0.2f, 0, front ? 8 : -2), {0.12f, 0, 0}, {front ? 1.6f : 0.7f, 0, 0}, *pool);
    }
    auto color = front ? engine::Color(0.11f, 0.105f, 0.095f) : engine::Color(0.09f, 0.015f, 0.01f);
    auto& material = finish(Child(lights, front ? "Front" : "Rear"), pool, color).OwnMaterial();
    material.floats["_FadeIn"] = front ? 0.08f : 0.25f;
  }
  Give(lights, "CarLightEffect");
}

// Shows the driver behind the glass while the object "Driver" is on.
class DriverBehindGlass : public engine::Behaviour {
  void Enabled() override { Show(1); }
  void Disabled() override { Show(0); }
  void Show(float share) {
    auto renderer = object().Parent()->Find("Standard")->Get<MeshRenderer>();
    for (size_t i = 0; i < renderer->materials.size(); ++i)
      if (renderer->mesh->parts[i].material == "glass") renderer->OwnMaterial(i).floats["_Driver"] = share;
  }
};

std::shared_ptr<engine::Mesh> MakeDriver() {
  const int suit = MaterialNumber("seat"), helmet = MaterialNumber("plate"), visor = MaterialNumber("gloss");
  Shape s;
  s.RoundBox({0, 0, 0}, {0.13f, 0.15f, 0.16f}, helmet, {0.1f, 0.1f, -0.01f}, 0, 3);
  for (auto& face : s.faces) {  // The visor is flush with the helmet.
    Vec3 middle = (face.corners[0].at + face.corners[2].at) * 0.5f;
    if (middle.z > 0.02f && std::abs(middle.y - 0.01f) < 0.035f) face.material = visor;
  }
  s.RoundBox({0, -0.34f, -0.04f}, {0.27f, 0.28f, 0.17f}, suit, {0.25f, 0.2f, 0}, 0, 2);
  for (float side : {-1.f, 1.f}) {
    s.Tube({side * 0.19f, -0.2f, -0.03f}, {side * 0.22f, -0.42f, 0.16f}, 0.048f, suit, 8);
    s.Tube({side * 0.22f, -0.42f, 0.16f}, {side * 0.13f, -0.34f, 0.38f}, 0.038f, suit, 8);
  }
  auto mesh = s.ToMesh();
  BakeLight({mesh.get()}, s, false, 80);
  return mesh;
}

void AddDriver(const Body& b, Object& shell) {
  Object& driver = Child(shell, "Driver", b.driver);
  if (b.driver == Vec3(0)) {
    driver.Add<DriverBehindGlass>();
    return;
  }
  static const auto mesh = MakeDriver();
  driver.Add<MeshRenderer>().SetMesh(mesh);
}

void AddBody(const CarModel& model, Object& car, int number) {
  const Body& b = model.body;
  Object& frame = Child(car, "CarBodyWithWheels", {0, 0, -b.noseZ});
  Object& shell = Child(frame, "CarBody");
  for (auto& part : model.parts) {
    Object& holder = *part.name ? Child(shell, part.name) : shell;
    auto& renderer = holder.Add<MeshRenderer>();
    renderer.SetMesh(part.mesh);
    for (size_t i = 0; i < part.mesh->parts.size(); ++i) {
      auto& name = part.mesh->parts[i].material;
      if (name == "glass") {
        auto& material = renderer.OwnMaterial(i);
        material.vectors["_Cabin"] = b.cabin[0];
        material.vectors["_Cabin2"] = b.cabin[1];
      } else if (name == "paint" && *part.name) {  // A lip is painted together with the body.
        renderer.materials[i] = shell.Get<MeshRenderer>()->materials[0];
      } else if (name == "paint") {
        auto& material = renderer.OwnMaterial(i);
        PaintJob::Stock(number).Put(material);
        material.vectors["_Body"] = {b.tailZ, b.noseZ, b.sill, b.height};
        float door = (b.doorZ - b.tailZ) / (b.noseZ - b.tailZ);
        material.vectors["_Body2"] = {b.halfWidth, b.cowlZ, (door - 0.5f) / (door * (1 - door)), 0};
      }
    }
  }
  shell.layer = kBodyLayer;
  Child(shell, "SpoilerPosition", b.spoiler).localScale.x = b.spoilerWidth;
  Child(shell, "HoodPosition", b.hood);
  Child(shell, "CenterOfMass", {0, 0.5f, 0});
  AddPlate(b, shell);
  AddDriver(b, shell);

  Object& flares = Child(shell, "Flares");
  for (bool front : {true, false}) {
    Vec3 lamp = front ? b.headlight : b.tailLight;
    auto& flare = Child(flares, "Flare", {0, lamp.y, lamp.z}).Add<engine::Flare>();
    flare.color = front ? engine::Color(1, 0.97f, 0.9f) : engine::Color(1, 0.01f, 0.01f);
    flare.size = front ? 0.3f : 0.14f;
    flare.brightness = 0.6f;
    flare.facing = true;
    flare.apart = lamp.x * 2;
    if (!front) flare.object().SetLocalEuler({0, 180, 0});
  }
  Give(flares, "CarFlares");

  AddExhausts(b, shell);

  Object& wheels = Child(frame, "WheelColliders");
  const char* kCorners[] = {"WheelFL_collider", "WheelFR_collider", "WheelRL_collider", "WheelRR_collider"};
  for (int i = 0; i < 4; ++i) {
    auto& axle = b.axles[i / 2];
    Child(wheels, kCorners[i], {i % 2 ? axle.wheelX : -axle.wheelX, axle.radius, axle.z});
  }
  for (int i : {0, 1})
    Child(frame, i ? "RearAxlePosition" : "FrontAxlePosition", {0, b.axles[i].radius, b.axles[i].z});
  float balance = engine::Lerp(b.axles[1].z, b.axles[0].z, PlanOf(number).frontShare);
  Child(frame, "AxlesPosition", {0, b.axles[1].radius, balance});
}

bool MakeCar(int number, Object& car) {
  if (number < 0 || number > kCatalogueCars) return false;
  auto model = CarModel::Of(number);
  const Body& b = model->body;
  AddBody(*model, car, number);
  Child(car, "CarCenter", {0, 0.55f, (b.tailZ - b.noseZ) * 0.5f});

  Object& ground = Child(car, "StayOnGround", {0, 0.01f, -b.noseZ});
  Object& plane = Child(ground, "ShadowPlane", {model->ground.middle.x, 0, model->ground.middle.y});
  AddStreaks(b, *car.Find("CarBodyWithWheels/CarBody"), ground);
  auto& shadow = plane.Add<MeshRenderer>();
  shadow.SetMesh(Sheet(model->ground.half, "shadow"));
  shadow.castsShadow = false;
  car.Attach(std::make_unique<SetCarTextures>("Car_" + std::to_string(number)));
  if (number >= kFirstCarWithNeon) {
    Object& disk = Child(ground, "Disk", plane.localPosition);
    auto& neon = disk.Add<MeshRenderer>();
    neon.SetMesh(Sheet(model->ground.half + Vec2(0.35f, 0), "neon"));
    neon.castsShadow = false;
    Give(disk, "CarDisk");
    Give(disk, "Neons");
  }
  return true;
}

std::shared_ptr<Texture> MakeCarTexture(const std::string& path) {
  int car = -1;
  bool isKnown =
      std::sscanf(path.c_str(), "CarTextures/Car_%d", &car) == 1 && car >= 0 && car <= kCatalogueCars;
  return isKnown && path.ends_with("/Shadow") ? CarModel::Of(car)->shadow : nullptr;
}

struct WheelModel {
  std::shared_ptr<engine::Mesh> brake, rim, farRim, tyre;
};
const WheelModel& WheelModelOf(int set) {
  static std::map<int, WheelModel> all;
  auto& model = all[set];
  if (!model.rim) {
    Wheel wheel = BuildWheel(set);
    model = {wheel.brake.ToMesh(), wheel.rim.ToMesh(), wheel.farRim.ToMesh(), wheel.tyre.ToMesh()};
    Shape all = wheel.brake;
    all.Append(wheel.rim);
    all.Append(wheel.tyre);
    BakeLight({model.brake.get(), model.rim.get(), model.farRim.get(), model.tyre.get()}, all, false, 100);
  }
  return model;
}

bool MakeWheel(int set, Object& wheel) {
  if (set < 1 || set > kCatalogueItems) return false;
  auto& model = WheelModelOf(set);
  wheel.tag = "Wheels";
  auto part = [&](Object& parent, const char* name, const std::shared_ptr<engine::Mesh>& mesh) {
    auto& renderer = Child(parent, name).Add<MeshRenderer>();
    renderer.SetMesh(mesh);
    renderer.castsShadow = mesh == model.tyre;
  };
  part(Child(wheel, "Brake"), "Caliper", model.brake);
  Object& turning = Child(wheel, "Turning");
  part(turning, "Rim", model.rim);
  part(turning, "RimFar", model.farRim);
  part(turning, "Tire", model.tyre);
  turning.Children()[1]->SetActive(false);
  return true;
}

bool MakeSpoiler(int number, Object& spoiler) {
  if (number < 1 || number > kCatalogueItems) return false;
  static std::map<int, std::array<std::shared_ptr<engine::Mesh>, 2>> all;
  auto& [wing, stilts] = all[number];
  if (!wing) {
    Spoiler shapes = BuildSpoiler(number);
    wing = shapes.wing.ToMesh(), stilts = shapes.stilts.ToMesh();
    BakeLight({wing.get()}, shapes.wing, false, 120);
  }
  auto& renderer = spoiler.Add<MeshRenderer>();
  renderer.SetMesh(wing);
  renderer.OwnMaterial();
  Object& below = Child(spoiler, "Stilts");
  below.Add<MeshRenderer>().SetMesh(stilts);
  below.localScale.y = 0.01f;
  below.SetActive(false);
  return true;
}

void Provide(const std::string& prefix, bool (*make)(int, Object&)) {
  engine::Templates::Provide(prefix, [prefix, make](const std::string& path, Object& into) {
    int number = -1;
    const char *from = path.data() + prefix.size(), *to = path.data() + path.size();
    auto [end, error] = std::from_chars(from, to, number);
    return error == std::errc() && end == to && make(number, into);
  });
}

const bool provided = [] {
  Provide("Cars/Car_", MakeCar);
  Provide("WheelsHighRes/Wheel", MakeWheel);
  Provide("Spoilers/Spoiler", MakeSpoiler);
  Texture::Provide("CarTextures/", MakeCarTexture);
  return true;
}();
}  // namespace

std::shared_ptr<const CarModel> CarModel::Of(int car) {
  if (!Recall(car)) Remember(car, std::launch::deferred, std::launch::async);
  return Latest().front().model.get();
}

void CarModel::Expect(int car) {
  if (engine::Scenes::isSteady) return;  // How long it would take differs from run to run.
  auto isBeingMade = [](const Known& one) {
    return one.model.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
  };
  if (!Recall(car) && std::ranges::none_of(Latest(), isBeingMade))
    Remember(car, std::launch::async, std::launch::deferred);
}

float MeetBody(Object& car, Vec3 from, Vec3 ray) {
  auto body = car.Find("CarBodyWithWheels/CarBody");
  auto renderer = body ? body->Get<MeshRenderer>() : nullptr;
  if (!renderer) return 2;
  Vec3 a = body->PointToLocal(from), d = body->PointToLocal(from + ray) - a;
  auto& mesh = *renderer->mesh;
  float nearest = 2;
  for (size_t i = 0; i < mesh.indices.size(); i += 3) {
    Vec3 p = mesh.vertices[mesh.indices[i]].position, u = mesh.vertices[mesh.indices[i + 1]].position - p,
         v = mesh.vertices[mesh.indices[i + 2]].position - p;
    Vec3 n = glm::cross(d, v), s = a - p;
    float area = glm::dot(u, n);
    if (std::abs(area) < 1e-12f) continue;
    Vec3 q = glm::cross(s, u);
    float x = glm::dot(s, n) / area, y = glm::dot(d, q) / area, far = glm::dot(v, q) / area;
    const float kEdge = 1e-3f;  // A tolerance, because a ray may hit a seam exactly.
    if (x >= -kEdge && y >= -kEdge && x + y <= 1 + kEdge && far >= 0) nearest = std::min(nearest, far);
  }
  return nearest;
}
}  // namespace game
