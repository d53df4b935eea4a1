#pragma once
#include "game/car/car_nitro.h"

namespace game {

// The nitro of the player's online car. It shares only the charge and the ratio with the offline nitro.
class CarMultiplayerNitro : public CarNitro {
 public:
  inline static engine::Ref<CarMultiplayerNitro> inst;
  inline static bool nitroOn = false;
  inline static float nitroCapacity = 5, nitroPower = 0;

  void Started() override;

 private:
  Tank OwnTank() const override { return {nitroOn, nitroPower, nitroCapacity}; }
  void ShowFlames(bool isOn) override;
};

}  // namespace game
