#pragma once
#include "engine/core/ref.h"

namespace engine {
class Rectangle;
}

namespace game {
// Tests whether the corners of a rectangle are on screen. A canvas in the world is projected by its camera.
struct MyUICheckVisibility {
  using Rectangle = engine::Ref<engine::Rectangle>;
  static bool IsVisibleFrom(const Rectangle& rect);       // At least one corner is.
  static bool IsFullyVisibleFrom(const Rectangle& rect);  // All four are.
  // The same within the box of another rectangle.
  static bool IsVisibleFromRectTransform(const Rectangle& bounds, const Rectangle& rect);
  static bool IsFullyVisibleFromRectTransform(const Rectangle& bounds, const Rectangle& rect);
};
}  // namespace game
