#include "game/state/startup/exploded_parts_manager.h"

#include <map>

#include "engine/core/random.h"
#include "engine/graphics/renderables.h"
#include "game/models/car_model.h"
#include "game/models/car_on_show.h"
#include "game/models/mechanics.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/state/startup/start_game_script.h"

namespace game {
using engine::Material, engine::Mesh, engine::MeshRenderer, engine::Object, engine::Ref;
using engine::Vec2, engine::Vec3;
BEHAVIOUR(ExplodedPartsManager)

namespace {
constexpr float maxSpeed = 6, minWaitTime = 0.02f, kFaster = 0.15f, kSooner = 0.01f;
constexpr float kDull = 0.15f;  // The glow of a part on its way.

// The part that a triangle belongs to; the parts arrive in this order. `at` is its position in the car's box,
// 0..1 from its left, bottom and rear.
enum {
  kWheels = 10,
  kSkin = 20,
  kInside,
  kFloor,
  kTail,
  kNose,
  kRear,
  kFront = kRear + 2,
  kDoor = kFront + 2,
  kBoot = kDoor + 2,
  kHood,
  kRoof,
  kGlass
};
int PartAt(Vec3 at, Vec3 normal, const std::string& material) {
  int right = at.x > 0.5f;
  if (material == "seat" || material == "dark") return kInside;
  if (material == "glass")
    return std::abs(normal.x) > std::abs(normal.z) ? kGlass + right : kGlass + 2 + (normal.z > 0);
  if (at.z < 0.09f) return kTail;
  if (at.z > 0.9f) return kNose;
  if (normal.y < -0.6f) return kFloor;
  if (normal.y > 0.55f && at.y > 0.5f) return at.z > 0.62f ? kHood : at.z < 0.22f ? kBoot : kRoof;
  return (at.z > 0.66f ? kFront : at.z < 0.34f ? kRear : kDoor) + right;
}
constexpr float kSeams[] = {0.09f, 0.22f, 0.34f, 0.62f, 0.66f, 0.9f};

engine::Vertex Between(const engine::Vertex& a, const engine::Vertex& b, float share) {
  engine::Vertex v = a;
  v.position = glm::mix(a.position, b.position, share);
  v.normal = glm::normalize(glm::mix(a.normal, b.normal, share));
  v.uv = glm::mix(a.uv, b.uv, share);
  v.light = glm::mix(a.light, b.light, share);
  return v;
}

// Cuts the triangles of a mesh at the seams. `place` tells how far along the car a vertex is, from 0 to 1.
Mesh CutAtSeams(const Mesh& mesh, const std::function<float(Vec3)>& place) {
  Mesh cut = mesh;
  for (float seam : kSeams) {
    Mesh last = cut;
    cut.indices.clear();
    for (auto& part : cut.parts) {
      uint32_t first = part.first;
      part.first = uint32_t(cut.indices.size());
      for (uint32_t t = first; t < first + part.count; t += 3) {
        uint32_t corner[3];
        float side[3];
        for (int c = 0; c < 3; ++c) {
          corner[c] = last.indices[t + c];
          side[c] = place(cut.vertices[corner[c]].position) - seam;
        }
        int alone = -1;  // The corner that is alone on its side of the seam.
        for (int c = 0; c < 3; ++c)
          if (side[c] * side[(c + 1) % 3] < 0 && side[c] * side[(c + 2) % 3] < 0) alone = c;
        if (alone < 0) {
          cut.indices.insert(cut.indices.end(), corner, corner + 3);
          continue;
        }
        int next = (alone + 1) % 3, last = (alone + 2) % 3;
        auto split = [&](int to) {
          cut.vertices.push_back(Between(cut.vertices[corner[alone]], cut.vertices[corner[to]],
                                         side[alone] / (side[alone] - side[to])));
          return uint32_t(cut.vertices.size() - 1);
        };
        uint32_t a = split(next), b = split(last);
        for (uint32_t i : {corner[alone], a, b, a, corner[next], corner[last], a, corner[last], b})
          cut.indices.push_back(i);
      }
      part.count = uint32_t(cut.indices.size()) - part.first;
    }
  }
  return cut;
}
}  // namespace

void ExplodedPartsManager::TakeApart() {
  struct Piece {
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();
    std::vector<std::shared_ptr<Material>> materials;
    std::map<uint32_t, uint32_t> taken;  // The new index of each vertex that was copied.
  };
  std::map<int, std::vector<std::pair<Object*, Piece>>> all;
  // What is under the skin comes first, and is only there until the skin hides it.
  std::vector<Object*> mechanics;
  int car = wholeCar->Get<CarOnShow>()->car;
  if (auto frame = engine::FindNear(*wholeCar, "CarBodyWithWheels"))
    for (auto& group : BuildMechanics(CarModel::Of(car)->body, 1, Drive::Of(car))) {
      if (group.name == "TireModel") continue;  // The car has wheels of its own.
      Shape shape;
      for (auto& part : group.parts) shape.Append(part.shape);
      mechanics.push_back(&Object::Create("Mechanics", frame.Get()));
      auto mesh = shape.ToMesh();
      BakeLight({mesh.get()}, shape, false, 60);
      mechanics.back()->Add<MeshRenderer>().SetMesh(mesh);
    }

  engine::Mat4 toCar = glm::inverse(wholeCar->ToWorld());
  auto renderers = wholeCar->GetAllInChildren<MeshRenderer>(false);
  std::erase_if(renderers, [](auto& r) {  // The contact shadow and the glows are not parts.
    return !r->enabled || r->materials.empty() ||
           (!r->castsShadow && r->materials[0]->blend != Material::kOpaque);
  });

  Vec3 low(1e9f), high(-1e9f);
  for (auto& renderer : renderers) {
    engine::Mat4 place = toCar * renderer->object().ToWorld();
    for (auto& vertex : renderer->mesh->vertices) {
      Vec3 at(place * engine::Vec4(vertex.position, 1));
      low = glm::min(low, at), high = glm::max(high, at);
    }
  }
  for (auto& renderer : renderers) {
    engine::Mat4 place = toCar * renderer->object().ToWorld();
    int whole = kSkin;  // Everything but the skin stays in one piece.
    for (auto* o = &renderer->object(); o->Parent(); o = o->Parent())
      if (o->Parent()->name == "WheelColliders") whole = kWheels + o->SiblingIndex();
    if (auto found = std::ranges::find(mechanics, &renderer->object()); found != mechanics.end())
      whole = int(found - mechanics.begin());
    Mesh mesh = whole != kSkin ? *renderer->mesh : CutAtSeams(*renderer->mesh, [&](Vec3 at) {
      return ((place * engine::Vec4(at, 1)).z - low.z) / (high.z - low.z);
    });
    std::map<int, Piece> pieces;
    for (size_t i = 0; i < mesh.parts.size(); ++i)
      for (uint32_t t = mesh.parts[i].first; t < mesh.parts[i].first + mesh.parts[i].count; t += 3) {
        Vec3 corner[3];
        for (int c = 0; c < 3; ++c)
          corner[c] = Vec3(place * engine::Vec4(mesh.vertices[mesh.indices[t + c]].position, 1));
        Vec3 middle = (corner[0] + corner[1] + corner[2]) / 3.f;
        Vec3 normal = glm::cross(corner[1] - corner[0], corner[2] - corner[0]);
        float size = glm::length(normal);
        auto& piece =
            pieces[whole != kSkin ? whole
                                  : PartAt((middle - low) / (high - low), size > 0 ? normal / size : normal,
                                           mesh.parts[i].material)];
        auto& parts = piece.mesh->parts;
        if (parts.empty() || piece.materials.back() != renderer->materials[i]) {
          parts.push_back({mesh.parts[i].material, uint32_t(piece.mesh->indices.size()), 0});
          piece.materials.push_back(renderer->materials[i]);
        }
        parts.back().count += 3;
        for (int c = 0; c < 3; ++c) {
          uint32_t index = mesh.indices[t + c];
          auto [known, isNew] = piece.taken.try_emplace(index, uint32_t(piece.mesh->vertices.size()));
          if (isNew) piece.mesh->vertices.push_back(mesh.vertices[index]);
          piece.mesh->indices.push_back(known->second);
        }
      }
    for (auto& [number, piece] : pieces) all[number].emplace_back(&renderer->object(), std::move(piece));
  }

  for (auto& [number, pieces] : all) {
    auto& body = Object::Create("Part" + std::to_string(number), &object());
    body.SetActive(false);
    auto& part = body.Add<ExplodedPartsScript>();
    parts.push_back(part);
    part.explodedMat = Material::Named("exploded")->Copy();
    part.explodedMat->colors[MaterialPropertyCache::glowColor] = {1, 0.5f, 0.16f};
    part.explodedMat->floats[MaterialPropertyCache::visibility] = kDull;
    Vec3 from(1e9f), to(-1e9f);
    for (auto& [holder, piece] : pieces)
      for (auto& vertex : piece.mesh->vertices) {
        Vec3 at = holder->PointToWorld(vertex.position);
        from = glm::min(from, at), to = glm::max(to, at);
      }
    body.SetPosition((from + to) * 0.5f);
    part.home = body.localPosition;
    for (auto& [holder, piece] : pieces)
      for (bool isForming : {false, true}) {
        auto& shape = Object::Create("Shape", holder);
        shape.SetParent(&body, true);
        auto& renderer = shape.Add<MeshRenderer>();
        renderer.SetMesh(piece.mesh);
        renderer.materials = piece.materials;
        if (isForming) {
          for (auto& material : renderer.materials) material = part.explodedMat;
          renderer.castsShadow = false;
        }
        (isForming ? part.forming : part.finished).push_back(renderer);
      }
  }
  for (auto* one : mechanics) one->DestroyNow();
  wholeCar->SetActive(false);
}

void ExplodedPartsManager::Started() {
  TakeApart();
  Run(SendParts());
}

engine::Sequence ExplodedPartsManager::SendParts() {
  StartGameScript::inst->introSound->Play();
  co_await engine::Seconds(1);
  for (size_t partNumber = 0; partNumber < parts.size(); ++partNumber) {
    auto& part = parts[partNumber];
    auto& body = part->object();
    Vec3 outward = part->home - Vec3(0, 0.5f, 0);
    body.localPosition = part->home * 2.f + glm::normalize(outward + Vec3(0.01f)) * 2.5f +
                         Vec3(0, engine::Random::Range(0.4f, 1.6f), 0);
    body.SetLocalEuler({engine::Random::Range(-60.f, 60.f), engine::Random::Range(-90.f, 90.f), 0});
    for (auto& renderer : part->finished) renderer->enabled = false;
    body.SetActive(true);
    waitTime = std::clamp(waitTime - kSooner, minWaitTime, 1.f);
    speed = std::clamp(speed + kFaster, 0.f, maxSpeed);
    co_await engine::Seconds(waitTime);
  }
  finishExplodeMechanic = true;
}

// When the last part has its finish, the whole car takes the place of the parts.
void ExplodedPartsManager::Frame() {
  if (!std::ranges::all_of(parts, [](auto& part) { return part->IsFinished(); })) return;
  wholeCar->SetActive(true);
  StartGameScript::inst->EnableCarGroup();
  SetEnabled(false);
}
}  // namespace game
