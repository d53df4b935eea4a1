#include "game/career/map_overlay.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "game/career/main_menu.h"
#include "game/career/planet.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/state/gms.h"

namespace game {
using engine::Vec2, engine::Vec3;
BEHAVIOUR(UIWorldMapLineRenderer)
BEHAVIOUR(OffscreenTarget, Select)

namespace {
constexpr float kMargin = 56;  // of the arrows from the sides
}

// ---------------------------------------------------------------- ways

void UIWorldMapLineRenderer::Started() {
  auto from = Zone::OfTier(tier - 1), to = Zone::OfTier(tier);
  if (!from->IsOffered() || !to->IsOffered()) return object().SetActive(false);
  Vec3 a = glm::normalize(from->object().Position()), b = glm::normalize(to->object().Position());
  float angle = std::acos(glm::dot(a, b));
  constexpr int kSteps = 48;
  constexpr float kHalfWidth = 0.0032f, kLift = 0.05f, kMarker = 0.06f;
  auto mesh = std::make_shared<engine::Mesh>();
  auto at = [&](float t) {
    Vec3 out = (a * std::sin((1 - t) * angle) + b * std::sin(t * angle)) / std::sin(angle);
    return out * (Planet::kRadius * (1.006f + kLift * angle * std::sin(t * engine::kPi)));
  };
  for (int i = 0; i <= kSteps; ++i) {
    float t = engine::Lerp(kMarker / angle, 1 - kMarker / angle, float(i) / kSteps);
    Vec3 place = at(t), out = glm::normalize(place),
         side = glm::normalize(glm::cross(at(t + 0.01f) - at(t - 0.01f), out)) * kHalfWidth;
    float way = t * angle;
    mesh->vertices.push_back({place - side, out, {way, 0}});
    mesh->vertices.push_back({place + side, out, {way, 1}});
    if (i == 0) continue;
    auto last = uint32_t(i * 2 + 1);
    for (uint32_t k : {last - 3, last - 2, last - 1, last - 2, last, last - 1}) mesh->indices.push_back(k);
  }
  mesh->parts = {{"route", 0, uint32_t(mesh->indices.size())}};
  auto& line = object().Add<engine::MeshRenderer>();
  line.SetMesh(mesh);
  line.castsShadow = false;
  bool isOpen = to->IsReached();
  auto& look = line.OwnMaterial();
  look.colors["_Color"] = isOpen ? ColorsAndSprites::accent : ColorsAndSprites::dim;
  look.floats["_Dots"] = isOpen ? 0.f : 1.f;
}

// ---------------------------------------------------------------- zones out of sight

void OffscreenTarget::Started() { zoneText->text = *target->letter; }

void OffscreenTarget::Frame() {
  if (all.front() != this) return;
  for (auto& one : all) one->Look();
  Arrange();
  for (auto& one : all) one->Move();
}

// Beside the label in the middle: at the nearer side of the screen, as high as the zone is.
void OffscreenTarget::Look() {
  constexpr float kClose = 2.5f;
  auto& view = *CameraRotate::inst;
  Vec3 at = target->object().Position();
  bool wasNeeded =
      std::exchange(isNeeded, target->IsOffered() && view.currentDistance < kClose &&
                                  !target->label->object().activeSelf() && !MainMenu::aPanelIsActive());
  GMS::SetActiveSafe(group->object(), isNeeded);
  if (!isNeeded) return;
  float distance = glm::distance(at, view.object().Position());
  group->alpha = GMS::Proportionalize(distance, 1.25f, kClose, 0.6f, 1);
  Vec3 seen = view.object().Get<engine::Camera>()->WorldToScreen(at);
  wanted = {seen.x < engine::Canvas::kSize.x / 2 ? kMargin : engine::Canvas::kSize.x - kMargin, seen.y};
  if (!wasNeeded) place = Vec2(-1);
}

void OffscreenTarget::Arrange() {
  constexpr float kTop = 588;
  for (bool isLeft : {true, false}) {
    std::vector<OffscreenTarget*> column;
    for (auto& one : all)
      if (one->isNeeded && (one->wanted.x == kMargin) == isLeft) column.push_back(one.Get());
    std::ranges::sort(column, std::greater(), [](auto* one) { return one->wanted.y; });
    float apart = std::min(80.f, (kTop - kMargin) / float(std::max<size_t>(column.size(), 2) - 1));
    float most = kTop, least = kMargin + apart * float(column.size());
    for (auto* one : column) {
      least -= apart;
      one->wanted.y = std::clamp(one->wanted.y, least, most);
      most = one->wanted.y - apart;
    }
  }
}

void OffscreenTarget::Move() {
  if (!isNeeded) return;
  place = place.x < 0 ? wanted : engine::Lerp(place, wanted, 3.6f * engine::Clock::deltaTime);
  object().rectangle->anchoredPosition = place;
  Vec2 way = place - engine::Canvas::kSize * 0.5f;
  pointer->object().SetLocalEuler({0, 0, std::atan2(way.y, way.x) * engine::kDegrees});
}
}  // namespace game
