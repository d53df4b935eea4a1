#pragma once
#include "engine/core/object.h"

namespace engine {
class Animator;
class Canvas;
class CanvasGroup;
class Control;
class Dissolve;
class Graphic;
class HitBox;
class LayoutGroup;
class Mask;

// A 2D transform on a canvas.
struct Affine {
  Vec2 x{1, 0}, y{0, 1}, origin{0};
  Vec2 operator()(Vec2 p) const { return x * p.x + y * p.y + origin; }
  Vec2 Direction(Vec2 d) const { return x * d.x + y * d.y; }
  Affine operator*(const Affine& inner) const {
    return {Direction(inner.x), Direction(inner.y), (*this)(inner.origin)};
  }
  Affine Inverse() const;
};

// The position and size of an object on a canvas, y up. A rectangle from a scene file rests at
// anchoredPosition (0, 0), so sliding panels move by offsets from the position that the file gives them.
class Rectangle : public Component {
 public:
  Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f};
  Vec2 anchoredPosition{0}, sizeDelta{100};
  Vec2 home{0};  // The offset from the anchor to its resting position.

  Vec2 Size() const;  // after anchors and layout
  struct Bounds {
    Vec2 min, max;  // canvas units, origin bottom left, y up
    bool Contains(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
  };
  Bounds OnCanvas() const;             // The axis-aligned bounding box.
  Vec2 Local(Vec2 canvasPoint) const;  // relative to the pivot
  Affine ToCanvas() const;             // Its local units start at the lower left corner.
  Affine ToParent(Vec2 parentSize, Vec2 size) const;
  Vec2 SizeIn(Vec2 parentSize) const;
  Rectangle* Parent() const;  // Returns null for a canvas.
  void SetSize(Vec2 size);    // keeps the anchors

  bool layoutOverride = false;            // A layout group sets its position and size.
  Vec2 layoutPosition{0}, layoutSize{0};  // of its upper left corner from that of the parent, y down

  bool outsideLayout = false;  // A layout group leaves it at its anchors.

  // The object's other interface components, cached.
  struct Parts {
    size_t count = 0;
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    LayoutGroup* layout = nullptr;
    Control* control = nullptr;
    Animator* animator = nullptr;
    Dissolve* dissolve = nullptr;
    HitBox* hitBox = nullptr;
    std::vector<Graphic*> graphics;
  };
  const Parts& Others() const;

 protected:
  void OnAttach() override { object().rectangle = this; }
  void OnDetach() override { object().rectangle = nullptr; }

 private:
  mutable Parts parts;
};
}  // namespace engine
