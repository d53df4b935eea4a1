#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "game/presentation/cameras/camera_race.h"

namespace game {
namespace {
// Flies slowly from waypoint to waypoint, round and round, until an intro is over.
class CameraCinematic : public engine::Behaviour {
 public:
  int lastTargetNumber = 0;  // The waypoint that it first flew to.

  void Started() override { lastTargetNumber = targetNumber; }
  void Frame() override {
    auto& wayPoint = *wayPoints[targetNumber];
    float step = speed * engine::Clock::deltaTime;
    object().SetPosition(engine::MoveTowards(object().Position(), wayPoint.Position(), step));
    object().SetRotation(glm::slerp(object().Rotation(), wayPoint.Rotation(), step * 0.25f));
    if (glm::distance(object().Position(), wayPoint.Position()) < 1)
      targetNumber = (targetNumber + 1) % int(wayPoints.size());
    else if (CameraRace::isAnimationFinish)
      SetEnabled(false);
  }

 private:
  engine::WiredList<engine::Object> wayPoints{this, "wayPoints"};
  engine::Setting<int> targetNumber{this, "targetNumber"};
  engine::Setting<float> speed{this, "speed", 0.5f};  // m/s
};
BEHAVIOUR(CameraCinematic)
}  // namespace
}  // namespace game
