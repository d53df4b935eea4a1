#pragma once
#include "engine/core/object.h"

namespace engine {
// The place of an object on a canvas, y up. A rectangle from a scene file rests at anchoredPosition (0, 0):
// what `at` and `size` say is its anchor, so sliding panels move by offsets from their own place.
class Rectangle : public Component {
 public:
  Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f};
  Vec2 anchoredPosition{0}, sizeDelta{100};

  Vec2 Size() const;                    // after anchors and layout
  struct Bounds {
    Vec2 min, max;                      // canvas units, origin bottom left, y up
    bool Contains(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
  };
  Bounds OnCanvas() const;              // of the unrotated box
  Vec2 Local(Vec2 canvasPoint) const;   // relative to the pivot
  bool layoutOverride = false;          // a layout group sets its place and size
  Vec2 layoutPosition{0}, layoutSize{0};

 protected:
  void OnAttach() override { object().rectangle = this; }
  void OnDetach() override { object().rectangle = nullptr; }
};
}  // namespace engine
