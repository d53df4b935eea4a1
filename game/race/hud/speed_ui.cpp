#include <cmath>

#include "engine/core/behaviour.h"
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
  void ResetPosition() {
    myLastSpeed = int(Seconds());
    mySpeed = myLastSpeed + object().SiblingIndex() - 1;
    object().Get<engine::Text>()->text = std::to_string(mySpeed);
  }

  void LateFrame() override {
    static const auto sizeCurve = engine::Curve::Smooth({{0, 1}, {1, 0.6f}});
    if (int(Seconds()) != myLastSpeed) ResetPosition();
    float offset = std::max(float(mySpeed) - Seconds(), -1.f), fromMiddle = std::abs(offset);
    object().Get<engine::Text>()->color.a = 1 - fromMiddle;
    object().localScale = engine::Vec3(sizeCurve.Evaluate(fromMiddle));
    object().rectangle->anchoredPosition.x = offset * object().rectangle->Size().x;
  }

 private:
  int mySpeed = 0, myLastSpeed = -1;

  float Seconds() const { return object().Parent()->Get<SpeedUIManager>()->speed; }
};
BEHAVIOUR(SpeedUIText)
}  // namespace
}  // namespace game
