#pragma once
#include "engine/core/ref.h"

namespace engine {
class Rectangle;
}

namespace game {
// Which rectangles are to be seen, by their corners; those of canvases in the world as their camera sees
// them.
struct MyUICheckVisibility {
  using Rectangle = engine::Ref<engine::Rectangle>;
  static bool IsVisibleFrom(const Rectangle& rect);       // one corner at least
  static bool IsFullyVisibleFrom(const Rectangle& rect);  // all of them
  // The same within the box of another rectangle.
  static bool IsVisibleFromRectTransform(const Rectangle& bounds, const Rectangle& rect);
  static bool IsFullyVisibleFromRectTransform(const Rectangle& bounds, const Rectangle& rect);
};
}  // namespace game
