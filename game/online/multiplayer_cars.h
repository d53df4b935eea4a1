#pragma once
#include "game/online/car_controle_multiplayer_script.h"

namespace game {

// Where everything finds the two cars of online play.
struct MultiplayerCars : engine::Behaviour {
  inline static engine::Ref<MultiplayerCars> inst;
  inline static bool isHost = true;  // This device hosts the race; it stays as it is when the session ends.
  engine::Ref<engine::Object> playerCar, computerCar;  // the local car and the challenger's
  inline static engine::Ref<CarControleMultiplayerScript> playerCarControleScript, computerCarControleScript;

  void AssignCarAndScript(engine::Object& car, bool isPlayer);
  void SetToNull(bool isPlayer);
  void Created() override { inst = this; }
};

}  // namespace game
