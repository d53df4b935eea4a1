#include "engine/graphics/draw2d.h"
#include "engine/ui/widgets.h"

namespace engine {
Ref<HitBox> HitBox::At(Vec2) { return nullptr; }
Ref<Object> Interface::At(Vec2) { return nullptr; }
std::string Interface::WhyUntouchable(Object&) { return {}; }
Vec2 Interface::MiddleOf(Object& control) {
  if (!control.rectangle) return Vec2(0);
  auto box = control.rectangle->OnCanvas();
  Vec2 middle = (box.min + box.max) * 0.5f;
  return {middle.x, Canvas::kSize.y - middle.y};
}
bool Interface::IsPointerOver() { return false; }

const Frame2D& BuildInterface(float) {
  static Frame2D nothing;
  return nothing;
}
}  // namespace engine
