#pragma once
#include <deque>

#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/online/network.h"
#include "game/state/gms.h"

namespace game {

// The model of an online car. On its owner's device it simulates the car and publishes its state. The copy on
// the other device simulates nothing and follows that state.
class CarControleMultiplayerScript : public CarControleScript {
 public:
  inline static float rpmDifHigh = 1000;
  inline static float speedRecord = 0;  // In km/h. It is never stored.

  explicit CarControleMultiplayerScript(bool isOwner = false);
  const bool isOwner;
  PlayerCarSetUp state;
  bool readyToRace = false, readyToLeaveRace = false;  // Only the owner sets these; a copy has its state.
  bool carFalseStart = false;
  // Where the car was, in m along the track, when the first one reached the line. It is that line itself for
  // the first car, and for one that doesn't know better.
  float progression = GMS::distance;
  float carTimerMultiplayer = 0;          // The elapsed time that the challenger has reported, in s.
  float requiredEnginePowerMaxSpeed = 0;  // hp, at the speed that the top-speed search has reached

  // Returns the seconds since green for a moment of this car's own race timer.
  float SinceGreen(float timer) const {
    return timer + (carFalseStart ? -state.CarFalseStartTimer : state.CarReactionTimer);
  }

  bool HasToldResult() const;  // The relay has what SendReliableEvents said.

  // These do nothing on the copy.
  void Announce();                     // Spawns the copy on the other device.
  void ReadyToRace();                  // Tells the other device that the start lights may begin.
  void SendReliableEvents();           // Tells the other device how the race ended for this car.
  void ChallengerFinished(float ago);  // Notes where this car was that many seconds ago.

  void CalculateSpeed() override;
  void MaxSpeed() override;
  void DistanceFromShift(float speed) override {}

  void Created() override;
  void Started() override;
  void Refreshed() override;
  void PhysicsStep() override {}  // The potential is not measured online.
  void Frame() override;

 private:
  Replica<PlayerCarSetUp> replica;
  float sinceSent = 0;    // s
  double resultSent = 0;  // in the relay's time
  std::deque<float> currentSpeeds;
  float toldPlace = 0, ownersPlace = 0;  // What a copy has been told last, and where its owner is by now.
  NitroFlames flames;
  engine::Ref<engine::Text> plate;  // the challenger's
  bool lastNitroState = false;

  void Assemble() override;
  float& SpeedRecord() override { return speedRecord; }
  float& RpmDifHigh() override { return rpmDifHigh; }
  bool IsMeasuringSpeed() const override;
  bool MayFinish() const override;
  void ScanPower() override { MaxHp(); }
  void ReportToPanels() override {}
  void Move() override;

  float LossFactor() const { return 2 - mechanicalEffiency; }  // Online, required power includes the gears.
  void TellName();
  void MoveCars();
  float FollowingStep(float z);
  void Publish();
  void Follow();
  static void NitroParticlesCallBack();
};

}  // namespace game
