#pragma once
#include "engine/core/behaviour.h"
#include "game/online/schema/net_message.h"

namespace game {

// Registers an online car and gives it the look of its token. After a race it leads back to the lobby.
class CarScript : public engine::Behaviour {
 public:
  NetSpawn spawned;  // The car's template, scene and attach token.

  // The challenger's car comes with its state; without a state, the car is the player's.
  static void Spawn(const NetSpawn& spawn, const PlayerCarSetUp* state = nullptr);

  // The player's look as others see it. Online paint has no opacity, so the second colour is mixed before.
  static CarLook OwnLook();

  void ReturnToLobby();

  void Disabled() override;

 private:
  void Attached(const NetSpawn& spawn, const PlayerCarSetUp* state);
  void MainColorWithToken(const CarLook& look);  // The paint and the three decal layers.
  void SetWheelsWithToken(const CarLook& look, int driveWheelType);
  void SetSpoilerWithToken(const CarLook& look, float chassisWidth);
  engine::Sequence WaitABit();
};

}  // namespace game
