#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "engine/ui/widgets.h"

namespace game {

// Sweeps a shine over its button now and then: <button shine="true" behaviour="UI_ButtonControlScript"/>
class UI_ButtonControlScript : public engine::Behaviour {
 public:
  void Frame() override {
    if (time <= waitTime) {
      time += engine::Clock::deltaTime;
      return;
    }
    if (swept < 1)
      swept += engine::Clock::deltaTime * speed;
    else
      swept = time = 0;
    object().Get<engine::Image>()->material->vectors["_Fire"] = {rightSide ? -swept : swept, 0, 0, 0};
  }

 private:
  engine::Setting<float> waitTime{this, "waitTime", 2.f}, speed{this, "speed", 3.6f};
  engine::Setting<bool> rightSide{this, "rightSide"};  // The sweep starts at the right.
  float time = 0, swept = 0;
};
BEHAVIOUR(UI_ButtonControlScript)

}  // namespace game
