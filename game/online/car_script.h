#pragma once
#include "engine/core/behaviour.h"
#include "game/online/schema/net_message.h"

namespace game {

// Makes an online car known to the game and dresses it. After a race it leads back to the lobby.
class CarScript : public engine::Behaviour {
 public:
  static NetSpawn OwnSpawn();  // the player's car in the current scene
  // The challenger's car comes with its state; without one it is the player's.
  static void Spawn(const NetSpawn& spawn, const PlayerCarSetUp* state = nullptr);

  void ReturnToLobby();

 private:
  void Attached(const NetSpawn& spawn, const PlayerCarSetUp* state);
  void Dress(CarCustomization token, int driveWheelType);
  engine::Sequence WaitABit();
};

}  // namespace game
