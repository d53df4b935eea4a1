#include "game/hub/shared/my_ui_check_visibility.h"

#include <array>

#include "engine/graphics/camera.h"
#include "engine/ui/walk.h"

namespace game {
using engine::Canvas, engine::Vec2, engine::Vec3;

namespace {
// In canvas units of the screen: bottom left, top left, top right, bottom right.
std::array<Vec2, 4> Corners(const engine::Rectangle& rect) {
  auto toCanvas = rect.ToCanvas();
  Vec2 size = rect.Size();
  std::array<Vec2, 4> corners{toCanvas({0, 0}), toCanvas({0, size.y}), toCanvas(size), toCanvas({size.x, 0})};
  for (auto* o = &rect.object(); o; o = o->Parent()) {
    auto* canvas = o->rectangle ? o->rectangle->Others().canvas : nullptr;
    if (!canvas || canvas->mode != Canvas::kWorld) continue;
    auto camera = engine::CameraOf(*canvas);
    for (auto& corner : corners) {
      Vec3 seen = camera ? camera->WorldToScreen(o->PointToWorld(Vec3(corner, 0))) : Vec3(-1);
      corner = seen.z > 0 ? Vec2(seen) : Vec2(-1);
    }
  }
  return corners;
}

int CountInside(const engine::Rectangle::Bounds& bounds, const engine::Rectangle& rect) {
  auto corners = Corners(rect);
  return int(std::ranges::count_if(corners, [&](Vec2 corner) { return bounds.Contains(corner); }));
}

engine::Rectangle::Bounds BoxOf(const engine::Rectangle& rect) {
  auto corners = Corners(rect);
  return {glm::min(corners[0], corners[2]), glm::max(corners[0], corners[2])};
}

const engine::Rectangle::Bounds kScreen{Vec2(0), Canvas::kSize};
}  // namespace

bool MyUICheckVisibility::IsVisibleFrom(const Rectangle& rect) { return CountInside(kScreen, *rect) > 0; }
bool MyUICheckVisibility::IsFullyVisibleFrom(const Rectangle& rect) {
  return CountInside(kScreen, *rect) == 4;
}
bool MyUICheckVisibility::IsVisibleFromRectTransform(const Rectangle& bounds, const Rectangle& rect) {
  return CountInside(BoxOf(*bounds), *rect) > 0;
}
bool MyUICheckVisibility::IsFullyVisibleFromRectTransform(const Rectangle& bounds, const Rectangle& rect) {
  return CountInside(BoxOf(*bounds), *rect) == 4;
}
}  // namespace game
