#include "engine/core/behaviour.h"
#include "game/car/cars_in_play.h"

namespace game {
namespace {

// Keeps the road, which looks the same every 48 m, under the car.
class TestDriveCollider : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kInterval = 48;
    auto car = PlayerCar();
    if (car && car->Position().z > lastStep + kInterval) lastStep += kInterval;
    gridGroup->SetPosition({0, 0, lastStep});
  }

 private:
  engine::Wired<engine::Object> gridGroup{this, "GridGroup"};
  float lastStep = 0;
};
BEHAVIOUR(TestDriveCollider)

}  // namespace
}  // namespace game
