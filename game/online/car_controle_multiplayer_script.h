#pragma once
#include <deque>
#include <vector>

#include "game/car/car_controle_script.h"
#include "game/online/network.h"

namespace engine {
class Particles;
}

namespace game {

// A car of online play. Its owner's device drives it and publishes its state; the copy on the other device
// follows that.
class CarControleMultiplayerScript : public CarControleScript {
 public:
  inline static float speedRecord = 0;  // km/h. It is never stored.

  explicit CarControleMultiplayerScript(bool isOwner = false) : isOwner(isOwner) { countsGearLosses = true; }
  const bool isOwner;
  PlayerCarSetUp state;
  float progression = 0;          // m along the track
  float carTimerMultiplayer = 0;  // s, the elapsed time of the challenger's car
  bool carFalseStart = false;

  // These do nothing on the copy.
  void Announce();            // Spawns it on the other device.
  void ReadyToRace();         // The start lights may begin.
  void SendReliableEvents();  // Tells how it has finished.

  void Created() override;
  void Started() override;
  void PhysicsStep() override {}  // The potential is not measured online.
  void Frame() override;

 private:
  Replica<PlayerCarSetUp> replica;
  float sinceSent = 0;  // s
  std::deque<float> currentSpeeds;
  std::vector<engine::Ref<engine::Particles>> nitroList;
  bool lastNitroState = false;

  bool IsInTheRace() const override;
  float& SpeedRecord() override { return speedRecord; }
  float SpeedToMoveBy() override;
  void ScanPower() override { MaxHp(); }
  void ReportToPanels() override {}

  void Publish();
  void Follow();
  void TakeWheelSizes();
};

}  // namespace game
