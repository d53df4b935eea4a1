#pragma once
#include "engine/core/behaviour.h"
#include "game/online/race/race_verdict.h"

namespace game {
class Drivetrain;

// Ends a race: it switches to the finish camera, runs the slow motion of a close finish, decides the winner
// and positions the cars for the results.
class RaceFinish : public engine::Behaviour {
 public:
  inline static engine::Ref<RaceFinish> inst;
  inline static bool winner = false;                                  // the player won
  inline static bool winnerByTime = false, winnerByDistance = false;  // Online, either one wins.
  inline static bool stopCars = false;              // both cars were stopped after the finish
  inline static bool zoomHasBeenActivated = false;  // slow motion near the line
  inline static bool isZoomFinishOn = false;        // The slow motion is running.
  inline static float zoomRatio = 0;                // Its progress towards the line, 0..1.
  // How far ahead cameras look, in metres for each km/h.
  static constexpr float checkDistanceFinishRatio = 0.7f, checkDistanceRatio = 0.55f;

  float checkDistance = 0;               // m; from here on the camera waits at the line
  bool bothCarsFinisedOnlyOnce = false;  // Online: the finish sequence has started.
  bool readyToShowWinner = false;        // Online: the challenger has reported his result.
  bool isDecided = false;                // The winner is known and booked.

  // Once both cars are over the line, this works out where they were when the first one reached it.
  void WhoWonProgression();
  // Works out who has won, and books it.
  void Decide();
  // Ends an online race when the finish countdown has run out.
  void RaceMultiplayerTimerDone();
  // Ends an online race that can't go on.
  void EndEarly(RaceEnd end);
  static void StopCars();

  void Created() override;
  void Started() override;
  void LateFrame() override;
  void Disabled() override;
  void Quitting() override;
  void Destroyed() override { stopCars = false; }

 private:
  struct Car {
    engine::Ref<engine::Object> body;
    Drivetrain* model = nullptr;
    bool isThere() const { return body && model; }
    float Z() const { return body->Position().z; }
    bool HasFinished() const;
  };
  engine::Wired<engine::Object> playerWinPosition{this, "playerWinPosition"},
      playerLosePosition{this, "playerLosePosition"}, computerWinPosition{this, "computerWinPosition"},
      computerLosePosition{this, "computerLosePosition"};  // The player's two are on the right.
  engine::Wired<engine::Object> windParticle{this, "windParticle"};

  float computerProximity = 0, distanceMinus = 0, waitToDisplayWhoWon = 0;
  bool cameraAtLine = false, playerOver = false, computerOver = false;
  bool isEnded = false, isPlaced = false;

  void ZoomFinish(const Car& player, const Car& computer);
  void WatchLine(const Car& player, const Car& computer);
  void WaitAtLine();
  void RegularGame(const Car& player, const Car& computer);
  void MultiplayerGame(const Car& player, const Car& computer);
  void StartFinishMultiplayer();
  static void StopNitro();
  engine::Sequence Finish();
  engine::Sequence FinishMultiplayer();
  bool HaveBothTold() const;  // Online: each device has the other's result.
  void WhoWon();
  void WhoWonMultiplayer(RaceEnd end);
  void CameraResult(const Car& player, const Car& computer);
};

}  // namespace game
