#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/car_focus.h"

namespace game {
namespace {

// Lets the orbit view of a race look along the player's car.
class CameraTargetRace : public CarFocus {
  int Order() const override { return 30; }
  void CamTargetPosition() { ShowLength(Wheelbase()); }
  void LateFrame() override {
    auto car = PlayerCar();
    if (!car || !CameraRace::isAnimationFinish || !CameraRotate::inst->activeAndEnabled()) return;
    CamTargetPosition();
    Slide(*car, 0);
  }
};
BEHAVIOUR(CameraTargetRace)

}  // namespace
}  // namespace game
