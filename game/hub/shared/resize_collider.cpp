#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/logger.h"

namespace game {

// Gives the hit box of its object the size that the rectangle has at that moment.
class ResizeCollider : public engine::Behaviour {
 public:
  void RefreshSize() {
    if (auto box = Box()) box->size = object().rectangle->Size();
  }
  // For a list that has grown: the box hangs down from the pivot.
  void RefreshSizeDownwards() {
    auto box = Box();
    if (!box) return;
    RefreshSize();
    box->offset = {0, -0.5f * box->size.y};
    Logger::Log("Resize Collider height to " + std::to_string(box->size.y));
  }

  void Started() override { RefreshSize(); }

 private:
  engine::Ref<engine::HitBox> Box() const {
    return object().rectangle ? object().Get<engine::HitBox>() : nullptr;
  }
};
BEHAVIOUR(ResizeCollider, RefreshSize, RefreshSizeDownwards)

}  // namespace game
