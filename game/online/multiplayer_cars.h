#pragma once
#include "engine/core/behaviour.h"
#include "game/car/drivetrain.h"

namespace game {

// What the owner of an online car tells the other device.
struct PlayerCarSetUp {
  float CarTimer = 0, CarTrapSpeed = 0, CarReactionTimer = 0, CarAccelerationTimer = 0,
        CarFalseStartTimer = 0;
  bool FalseStart = false, ReadyToLeaveRace = false;
};

class CarControleMultiplayerScript : public engine::Behaviour, public Drivetrain {
 public:
  PlayerCarSetUp state;
  float progression = 0;          // m along the track
  float carTimerMultiplayer = 0;  // s, of the run
  bool carFalseStart = false;
  void SendReliableEvents() {}
  void GearUpButton() {}
};

struct MultiplayerCars : engine::Behaviour {
  inline static engine::Ref<MultiplayerCars> inst;
  inline static bool isHost = true;  // this device hosts the race
  engine::Ref<engine::Object> playerCar, computerCar;
  inline static engine::Ref<CarControleMultiplayerScript> playerCarControleScript;    // the local car
  inline static engine::Ref<CarControleMultiplayerScript> computerCarControleScript;  // the other one
};

}  // namespace game
