#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/ui/widgets.h"

// A strip of three numbers that rolls to the left, by one number a second.
namespace game {
namespace {
class SpeedUIManager : public engine::Behaviour {
 public:
  float speed = 0;  // Despite its name it counts seconds.
  void Frame() override { speed += engine::Clock::deltaTime; }
};
BEHAVIOUR(SpeedUIManager)

// The previous, the current or the next number, by its index among its siblings.
class SpeedUIText : public engine::Behaviour {
 public:
  void LateFrame() override {
    static const auto sizeCurve = engine::Curve::Smooth({{0, 1}, {1, 0.6f}});
    float seconds = object().Parent()->Get<SpeedUIManager>()->speed;
    int mySpeed = int(seconds) + object().SiblingIndex() - 1;
    float offset = std::max(float(mySpeed) - seconds, -1.f), fromMiddle = std::abs(offset);
    auto& text = *object().Get<engine::Text>();
    text.text = std::to_string(mySpeed);
    text.color.a = 1 - fromMiddle;
    object().localScale = engine::Vec3(sizeCurve.Evaluate(fromMiddle));
    object().rectangle->anchoredPosition.x = offset * object().rectangle->Size().x;
  }
};
BEHAVIOUR(SpeedUIText)
}  // namespace
}  // namespace game
