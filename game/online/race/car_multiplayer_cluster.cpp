#include "game/online/race/car_multiplayer_nitro.h"
#include "game/online/race/car_multiplayer_shift.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/start_cluster.h"
#include "game/state/gms.h"

namespace game {
namespace {

// The controls and gauges of an online race. The first press of the pedal makes the player ready; the start
// lights follow from the host's countdown.
class CarMultiplayerCluster : public StartCluster {
 public:
  void Accelerate() override {
    if (!Car() || !CanReachPedal()) return;
    StartCluster::Accelerate();
    MultiplayerCars::playerCarControleScript->ReadyToRace();
  }

  void GearUp() override {
    StartCluster::GearUp();
    if (CarMultiplayerShift::inst) CarMultiplayerShift::inst->GearUpPress();
  }

 private:
  Wired<engine::Object> acceleratorPanel{this, "AcceleratorPedalButton"};

  CarControleScript* Car() const override { return MultiplayerCars::playerCarControleScript.Get(); }

  NitroGauge OwnNitro() const override {
    return {!GMS::drive, CarMultiplayerNitro::nitroOn, CarMultiplayerNitro::nitroCapacity};
  }

  float PanelSpeed() const override { return GMS::normalPanelSpeed; }

  bool IsInMiddleBand(const Drivetrain& car) const override {
    return car.rpm > car.engineMaxRpm / 2 && StartCluster::IsInMiddleBand(car);
  }

  void ShowPedal(const Drivetrain& car) override {
    StartCluster::ShowPedal(car);
    GMS::SetActiveSafe(acceleratorPanel, car.gear == 1 || GMS::HasPedal());
  }
};
BEHAVIOUR(CarMultiplayerCluster, Accelerate, Compression, ToggleAutomaticAccelerator, GearUp, GearDown, Nitro)

}  // namespace
}  // namespace game
