#include "engine/core/behaviour.h"
#include "game/car/cars_in_play.h"
#include "game/career/solo_challenge_panel.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"

namespace game {
namespace {
// The light strip on the start line. Once the car has left it behind, it marks the finish line.
class StartLineScript : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kLeftBehind = 50;  // m
    auto car = PlayerCar();
    if (!car || car->Position().z <= kLeftBehind) return;
    object().localPosition.z =
        SoloChallenge::Is(SoloChallenge::kSpeed) ? SpeedAttackPanel::distanceForSpeed : GMS::distance;
    SetEnabled(false);
  }
};
BEHAVIOUR(StartLineScript)
}  // namespace
}  // namespace game
