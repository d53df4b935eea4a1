#pragma once
#include "game/car/wheel_script.h"
#include "game/online/race/car_controle_multiplayer_script.h"

namespace game {

// A wheel of an online car. The player's wheels publish their sizes. The challenger's take their sizes and
// their motion from his replicated state.
class WheelMultiplayerScript : public WheelScript {
 public:
  WheelMultiplayerScript() { wheelWeight = extraTireGrip = 0; }

  // An unknown wheel set or tyre type changes nothing.
  void WheelSpec(int wheelSelected) override;
  void TireSpec(int tire) override;

  void Started() override;
  void Disabled() override { StopAll(); }

 private:
  engine::Ref<CarControleMultiplayerScript> carScript;

  Drivetrain* Model() const override { return carScript.Get(); }
  bool CanResize(const Drivetrain& model) const override;
  void WheelSize(Drivetrain& model) override;
  void WheelMass(Drivetrain& model) override;
  void WheelPosition(Drivetrain& model) override;
  bool Spins(const Drivetrain& model) const override;
  bool IsFast(const Drivetrain& model) const override;
  float Roll(const Drivetrain& model) override;
  bool IsAtStart() const override;
};

}  // namespace game
