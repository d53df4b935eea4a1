/*
 * Works out a rectangle's size and transform from its anchors or from what a layout group has set.
 * Size and ToCanvas climb to the root on each call, while SizeIn and ToParent take the parent's
 * size from the caller, which spares a walk from the top that climb. Only the lookup of
 * neighbouring components is cached.
 */
#include "engine/ui/rectangle.h"

#include "engine/ui/widgets.h"

namespace engine {
Affine Affine::Inverse() const {
  float d = x.x * y.y - x.y * y.x;
  if (std::abs(d) < 1e-12f) return {{0, 0}, {0, 0}, {-1e9f, -1e9f}};  // At zero scale no point is inside.
  Affine i{Vec2(y.y, -x.y) / d, Vec2(-y.x, x.x) / d, {0, 0}};
  i.origin = -i.Direction(origin);
  return i;
}

// Objects without a rectangle are skipped, just as the canvas walk passes a placement through
// them.
Rectangle* Rectangle::Parent() const {
  for (auto* o = object().Parent(); o; o = o->Parent())
    if (o->rectangle) return o->rectangle;
  return nullptr;
}

const Rectangle::Parts& Rectangle::Others() const {
  auto& all = object().Components();
  if (parts.count != all.size()) {
    parts = {};
    parts.count = all.size();
    for (auto& c : all) {
      // Fills a slot with the first component of its type and returns true if it took this one,
      // which ends the chain below. Graphics are collected in full instead.
      auto take = [&c](auto*& place) {
        if (!place) place = dynamic_cast<std::remove_reference_t<decltype(place)>>(c.get());
        return place == c.get();
      };
      if (auto* graphic = dynamic_cast<Graphic*>(c.get()))
        parts.graphics.push_back(graphic);
      else
        take(parts.control) || take(parts.canvas) || take(parts.group) || take(parts.mask) ||
            take(parts.layout) || take(parts.animator) || take(parts.dissolve) || take(parts.hitBox);
    }
  }
  return parts;
}

Vec2 Rectangle::SizeIn(Vec2 parentSize) const {
  return layoutOverride ? layoutSize : parentSize * (anchorMax - anchorMin) + sizeDelta;
}

Vec2 Rectangle::Size() const {
  auto* parent = Parent();
  if (parent) return SizeIn(parent->Size());
  auto* canvas = Others().canvas;
  return canvas && canvas->mode == Canvas::kWorld ? sizeDelta : Canvas::kSize;
}

// Solves the anchor formula of SizeIn for sizeDelta. It leaves layoutSize alone, so an overridden
// rectangle keeps its size.
void Rectangle::SetSize(Vec2 size) {
  auto* parent = Parent();
  sizeDelta = size - (parent ? parent->Size() : Vec2(0)) * (anchorMax - anchorMin);
}

Affine Rectangle::ToParent(Vec2 parentSize, Vec2 size) const {
  // Both branches give the pivot's position, y up. In a parent 600 high, a child 100 high at
  // layout y 20 has its lower edge at 480 and a middle pivot at 530.
  Vec2 place = layoutOverride
                   ? Vec2(layoutPosition.x, parentSize.y - layoutPosition.y - size.y) + pivot * size
                   : parentSize * (anchorMin + (anchorMax - anchorMin) * pivot) + home;
  place += anchoredPosition;
  auto& o = object();
  Affine a;
  if (o.localRotation == Quat(1, 0, 0, 0)) {
    a.x.x = o.localScale.x;
    a.y.y = o.localScale.y;
  } else {
    a.x = Vec2(o.localRotation * Vec3(o.localScale.x, 0, 0));
    a.y = Vec2(o.localRotation * Vec3(0, o.localScale.y, 0));
  }
  if (auto* animator = Others().animator; animator && animator->progress < 1) {
    float hidden = 1 - animator->Shown(), scale = 1 + (animator->fromScale - 1) * hidden;
    a.x *= scale, a.y *= scale;
    place += animator->fromOffset * hidden;
  }
  // The origin is the lower left corner, chosen so that the pivot stays put under rotation and
  // scale. It needs the final axes, so it comes after the animator.
  a.origin = place - a.Direction(pivot * size);
  return a;
}

Affine Rectangle::ToCanvas() const {
  auto* parent = Parent();
  if (parent) {
    Vec2 parentSize = parent->Size();
    return parent->ToCanvas() * ToParent(parentSize, SizeIn(parentSize));
  }
  Affine a;
  if (auto* canvas = Others().canvas; canvas && canvas->mode == Canvas::kWorld) a.origin = -pivot * sizeDelta;
  return a;
}

Rectangle::Bounds Rectangle::OnCanvas() const {
  Affine a = ToCanvas();
  Vec2 size = Size();
  Bounds b{a({0, 0}), a({0, 0})};
  for (Vec2 corner : {Vec2(size.x, 0), Vec2(0, size.y), size}) {
    b.min = glm::min(b.min, a(corner));
    b.max = glm::max(b.max, a(corner));
  }
  return b;
}

Vec2 Rectangle::Local(Vec2 canvasPoint) const { return ToCanvas().Inverse()(canvasPoint) - pivot * Size(); }
}  // namespace engine
