#include "engine/core/clock.h"
#include "engine/graphics/rig.h"

namespace game {
namespace {
// Moves the title's camera along three paths, one after the other. It rests at the end of the last.
class StartGameCameraScript : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kPathSpeeds[] = {0.45f, 0.55f, 0.75f};  // m/s
    float pathSpeed = kPathSpeeds[pathNumber], pathLenght = paths[pathNumber]->PathLength();
    travelled += engine::Clock::deltaTime * pathSpeed;
    if (travelled >= pathLenght && pathNumber + 1 < std::size(kPathSpeeds)) {
      ++pathNumber;
      travelled = 0;
    }
    auto& camera = *object().Get<engine::VirtualCamera>();
    camera.path = paths[pathNumber]->path;
    camera.pathPosition = engine::Clamp01(travelled / camera.PathLength()) * camera.PathMaximum();
  }

 private:
  engine::WiredList<engine::VirtualCamera> paths{this, "paths"};
  size_t pathNumber = 0;
  float travelled = 0;  // Metres along the current path.
};
BEHAVIOUR(StartGameCameraScript)
}  // namespace
}  // namespace game
