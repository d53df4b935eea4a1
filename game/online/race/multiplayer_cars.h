#pragma once
#include "game/online/race/car_controle_multiplayer_script.h"

namespace game {

// The registry of the two cars of online play. It lives for the whole game.
struct MultiplayerCars : engine::Behaviour {
  inline static engine::Ref<MultiplayerCars> inst;
  inline static bool isHost = true;  // This device hosts the race. It keeps its value after the session.
  engine::Ref<engine::Object> playerCar, computerCar;  // The player's car and the challenger's.
  inline static engine::Ref<CarControleMultiplayerScript> playerCarControleScript, computerCarControleScript;

  void AssignCarAndScript(engine::Object& car, bool isPlayer);
  void SetToNull(bool isPlayer);
  void Created() override { inst = this; }
};

}  // namespace game
