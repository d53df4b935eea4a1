#pragma once
#include <vector>

#include "game/car/car_controle_script.h"
#include "game/online/messages.h"

namespace engine {
class Particles;
}

namespace game {

// A car of an online race. Its owner's device drives it and tells the other one, whose copy follows.
class CarControleMultiplayerScript : public CarControleScript {
 public:
  explicit CarControleMultiplayerScript(bool isOwner = false) : isOwner(isOwner) {}
  const bool isOwner;
  PlayerCarSetUp state;           // as its owner tells it
  float progression = 0;          // m along the track
  float carTimerMultiplayer = 0;  // s, of the run; of the other player's car
  bool carFalseStart = false;

  void ReadyToRace();         // the start lights may begin
  void SendReliableEvents();  // how it has finished

  void Created() override;
  void Started() override;
  void PhysicsStep() override;
  void Frame() override;

 private:
  std::vector<engine::Ref<engine::Particles>> flames;
  bool isBurning = false;
  float untold = 0;  // s

  bool MayFinish() const override;
  void Tell();
  void Follow();
  void FollowWheels();
};

struct MultiplayerCars : engine::Behaviour {
  inline static engine::Ref<MultiplayerCars> inst;
  inline static bool isHost = true;  // this device hosts the race
  engine::Ref<engine::Object> playerCar, computerCar;
  inline static engine::Ref<CarControleMultiplayerScript> playerCarControleScript;    // the local car
  inline static engine::Ref<CarControleMultiplayerScript> computerCarControleScript;  // the other one

  void SpawnOwn();  // and tells the other device
  void SpawnOther(const CarArrival& arrival);
  void Created() override { inst = this; }
};

}  // namespace game
