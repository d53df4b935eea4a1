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
// A stretch of the screen's edge on which arrows line up. Those at the top and bottom leave room for a label.
struct ArrowLane {
  int along;  // The axis that the lane runs along.
  float across, low, high;
};
enum { kLeftLane, kRightLane, kBottomLanes, kTopLanes = 4 };
constexpr ArrowLane kArrowLanes[] = {{1, 56, 64, 588},   {1, 1224, 64, 588}, {0, 64, 156, 356},
                                     {0, 64, 924, 1124}, {0, 588, 156, 356}, {0, 588, 924, 1124}};
}  // namespace

// ---------------------------------------------------------------- routes

void UIWorldMapLineRenderer::Started() {
  auto from = Zone::OfTier(tier - 1), to = Zone::OfTier(tier);
  if (!from->IsOffered() || !to->IsOffered()) return object().SetActive(false);
  Vec3 a = glm::normalize(from->object().Position()), b = glm::normalize(to->object().Position());
  float angle = std::acos(glm::dot(a, b));
  constexpr int kSteps = 48;
  constexpr float kHalfWidth = 0.0064f, kLift = 0.05f, kMarker = 0.06f;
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
    points.push_back(place);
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
  look.colors["_Color"] = isOpen ? ColorsAndSprites::accent : ColorsAndSprites::muted;
  look.floats["_Dots"] = isOpen ? 0.f : 1.f;
}

void UIWorldMapLineRenderer::Frame() {
  if (points.empty() || MainMenu::aPanelIsActive()) return;
  Vec3 eye = CameraRotate::inst->object().Position();
  float distanceFromCam = glm::distance(points.front(), eye);
  for (auto& point : points) distanceFromCam = std::min(distanceFromCam, glm::distance(point, eye));
  object().Get<engine::MeshRenderer>()->OwnMaterial().floats["_Alpha"] =
      1 - GMS::Proportionalize(distanceFromCam, 1, 2.5f, 0, 1);
}

// ---------------------------------------------------------------- zones out of sight

void OffscreenTarget::Started() {
  zoneText->text = *target->letter;
  if (target->tier == 0) nameText->SetKey(target->placeText->key);
}

void OffscreenTarget::Frame() {
  if (all.front() != this) return;
  for (auto& one : all) one->Look();
  Arrange();
  float label = engine::Canvas::kSize.x * 0.5f;
  if (auto* zone = Zone::InFront())
    label = CameraRotate::inst->object().Get<engine::Camera>()->WorldToScreen(zone->object().Position()).x;
  for (auto& one : all) one->Move(label);
}

// A zone above or below the screen gets its arrow at that edge, any other at the nearer side.
void OffscreenTarget::Look() {
  auto& view = *CameraRotate::inst;
  Vec3 at = target->object().Position();
  bool wasNeeded = std::exchange(isNeeded, target->IsOffered() && view.currentDistance < Zone::kCloseUp &&
                                               !target->label->object().activeSelf() &&
                                               !target->marker->object().activeSelf() &&
                                               !MainMenu::aPanelIsActive() && !Planet::inst->IsMakingRoom());
  GMS::SetActiveSafe(group->object(), isNeeded);
  if (!isNeeded) return;
  float distance = glm::distance(at, view.object().Position());
  // As on the markers, the tier that the career has reached stands out, and closed ones step back.
  bool isNewest = target->tier > 0 && target->tier == GMS::stage;
  zoneText->color = isNewest              ? ColorsAndSprites::accent
                    : target->IsReached() ? ColorsAndSprites::white
                                          : ColorsAndSprites::dim;
  float faintest = isNewest ? 1 : 0.5f;  // It is a button, so it never fades away.
  group->alpha = std::max(GMS::Proportionalize(distance, 1.25f, Zone::kCloseUp, 0, 0.75f), faintest);
  wanted = Vec2(view.object().Get<engine::Camera>()->WorldToScreen(at));
  constexpr float kBorder = 100;
  Vec2 size = engine::Canvas::kSize;
  bool isAbove = wanted.y >= size.y - kBorder, isBelow = wanted.y <= 0;
  bool isBeside = wanted.x <= kBorder || wanted.x >= size.x - kBorder;
  lane = (isBeside  ? kLeftLane
          : isAbove ? kTopLanes
          : isBelow ? kBottomLanes
                    : kLeftLane) +
         (wanted.x >= size.x / 2);
  if (!wasNeeded) place = Vec2(-1);
}

void OffscreenTarget::Arrange() {
  for (int lane = 0; lane < int(std::size(kArrowLanes)); ++lane) {
    auto& edge = kArrowLanes[lane];
    std::vector<OffscreenTarget*> arrows;
    for (auto& one : all)
      if (one->isNeeded && one->lane == lane) arrows.push_back(one.Get());
    std::ranges::sort(arrows, std::greater(), [&](auto* one) { return one->wanted[edge.along]; });
    float apart = std::min(96.f, (edge.high - edge.low) / float(std::max<size_t>(arrows.size(), 2) - 1));
    float most = edge.high, least = edge.low + apart * float(arrows.size());
    for (auto* one : arrows) {
      least -= apart;
      float& along = one->wanted[edge.along];
      along = std::min(std::max(along, least), most);
      one->wanted[1 - edge.along] = edge.across;
      most = along - apart;
    }
  }
}

void OffscreenTarget::Move(float label) {
  if (!isNeeded) return;
  bool isNew = place.x < 0;
  place = isNew ? wanted : engine::Lerp(place, wanted, 3.6f * engine::Clock::deltaTime);
  object().rectangle->anchoredPosition = place;
  Vec2 way = place - engine::Canvas::kSize * 0.5f;
  // An arrow that changes sides is hidden on its way, and so is one where a swipe has put the label.
  constexpr float kBehindZone = 230, kBesideZone = 284;
  float clear = engine::SmoothStep(kBehindZone, kBesideZone, std::abs(place.x - label));
  // On a flight to another zone, labels pass by within a frame or two.
  shown = isNew ? clear : engine::MoveTowards(shown, clear, 6 * engine::Clock::deltaTime);
  group->alpha *= shown;
  group->blocksRaycasts = shown > 0.2f;
  pointer->object().SetLocalEuler({0, 0, std::atan2(way.y, way.x) * engine::kDegrees});
}
}  // namespace game
