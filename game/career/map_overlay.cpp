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
  isNeeded = target->IsOffered() && view.currentDistance < Zone::kCloseUp &&
             !target->label->object().activeSelf() && !target->marker->object().activeSelf() &&
             !MainMenu::aPanelIsActive() && !Planet::inst->IsMakingRoom();
  wanted = Vec2(view.object().Get<engine::Camera>()->WorldToScreen(target->object().Position()));
  constexpr float kBorder = 100;
  Vec2 size = engine::Canvas::kSize;
  bool isAbove = wanted.y >= size.y - kBorder, isBelow = wanted.y <= 0;
  bool isBeside = wanted.x <= kBorder || wanted.x >= size.x - kBorder;
  lane = (isBeside  ? kLeftLane
          : isAbove ? kTopLanes
          : isBelow ? kBottomLanes
                    : kLeftLane) +
         (wanted.x >= size.x / 2);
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

// An arrow follows its zone along the edge. The way to another edge leads across the label, so it fades out
// and appears there. It also makes way where a swipe has put the label.
void OffscreenTarget::Move(float label) {
  constexpr float kFar = 300, kBehindLabel = 230, kBesideLabel = 284;
  if (!group->object().activeSelf()) place = wanted;
  float alpha = 0;
  if (isNeeded && glm::distance(place, wanted) < kFar) {
    place = engine::Lerp(place, wanted, 3.6f * engine::Clock::deltaTime);
    object().rectangle->anchoredPosition = place;
    Vec2 way = place - engine::Canvas::kSize * 0.5f;
    pointer->object().SetLocalEuler({0, 0, std::atan2(way.y, way.x) * engine::kDegrees});
    // As on the markers, the tier that the career has reached stands out, and closed ones step back.
    zoneText->color = target->IsNewest()    ? ColorsAndSprites::accent
                      : target->IsReached() ? ColorsAndSprites::white
                                            : ColorsAndSprites::dim;
    float faintest = target->IsNewest() ? 1 : 0.5f;  // It is a button, so it never fades away.
    float distance = glm::distance(target->object().Position(), CameraRotate::inst->object().Position());
    alpha = std::max(GMS::Proportionalize(distance, 1.25f, Zone::kCloseUp, 0, 0.75f), faintest) *
            engine::SmoothStep(kBehindLabel, kBesideLabel, std::abs(place.x - label));
  }
  group->blocksRaycasts = alpha > 0.2f;
  group->alpha = engine::MoveTowards(group->alpha, alpha, 6 * engine::Clock::deltaTime);
  GMS::SetActiveSafe(group->object(), group->alpha > 0);
}
}  // namespace game
