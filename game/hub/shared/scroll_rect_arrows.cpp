#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/state/gms.h"

namespace game {

// The arrows at the edges of a list behind which it goes on. A list that moves keeps the frame rate up.
class ScrollRectArrows : public engine::Behaviour {
 public:
  void Scroll(engine::Vec2 direction) {
    auto list = object().Parent()->Get<engine::ScrollView>();
    if (list->IsInteractable()) list->ScrollBy(direction * object().rectangle->Size() * 0.6f);
    RefreshLayoutContent();
  }
  static void RefreshLayoutContent() {
    if (BodyShop::inst) BodyShop::inst->SliderTouched();
  }

  int Order() const override { return 10; }  // After the pages that fit their lists to the rows.
  void LateFrame() override {
    constexpr float kNearEnd = 0.05f;
    auto list = object().Parent()->Get<engine::ScrollView>();
    if (auto rows = list->content->object().Get<engine::LayoutGroup>()) rows->Rebuild();
    engine::Vec2 position = list->normalizedPosition();
    if (std::exchange(lastPosition, position) != position) lastMove = engine::Clock::frameCount;
    GMS::aScrollRectIsInTransition = lastMove == engine::Clock::frameCount;

    bool isTall = list->WantsDrag({0, 1}), isWide = list->WantsDrag({1, 0});
    GMS::SetActiveSafe(upPanel, isTall && position.y < 1 - kNearEnd);
    GMS::SetActiveSafe(downPanel, isTall && position.y > kNearEnd);
    GMS::SetActiveSafe(leftPanel, isWide && position.x > kNearEnd);
    GMS::SetActiveSafe(rightPanel, isWide && position.x < 1 - kNearEnd);
  }
  void Disabled() override { GMS::aScrollRectIsInTransition = false; }

 private:
  engine::Wired<engine::Object> upPanel{this, "upPanel"}, downPanel{this, "downPanel"},
      leftPanel{this, "leftPanel"}, rightPanel{this, "rightPanel"};
  engine::Vec2 lastPosition{-1};
  inline static long lastMove = -1;  // the frame in which any list moved last
};
BEHAVIOUR(ScrollRectArrows, Scroll)

}  // namespace game
