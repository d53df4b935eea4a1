#pragma once
#include "engine/core/behaviour.h"

namespace game {
class Drivetrain;

// Runs the start lights. Its flags hold the phase of the race for every other behaviour.
class Race : public engine::Behaviour {
 public:
  inline static engine::Ref<Race> inst;
  inline static bool christmasStart = false;                  // the start lights have begun
  inline static bool christmasEnded = false;                  // green was given
  inline static float sinceGreen = 0;                         // for how long, in race time
  inline static bool ready = false, go = false;               // banners that are due
  inline static bool tree = false, two = false, one = false;  // A false start sets all three.
  inline static bool start = false;                           // from green on
  inline static bool isRaceFinish = false;                    // the first car has finished
  inline static bool finish = false;                          // the race is over for the player
  inline static bool isFinishingRace = false;                 // the camera waits at the line
  inline static bool resultsPanelOn = false;
  inline static bool falseStart = false;    // the player's car moved before green
  inline static bool falseStartOn = false;  // The false start has been announced.
  inline static bool canShift = false;      // gear and nitro requests count
  inline static bool launch = false;        // the launch was graded
  inline static bool nitroUsed = false;
  inline static bool boostFirstTime = false, cameraFirstTime = false,
                     detailsFirstTime = false;  // hints shown

  bool launchChristmasTreeForBothPlayers = false;  // the host's countdown of an online race is over

  void StartRace();  // every press of the accelerator; the first one starts the lights
  void RedLightOffStart();
  void DisplayWhoWon();
  void DisplayWhoWonMultiplayer();
  static void Leave();  // back to the menus

  // Online, a race can also end for a car that hasn't finished.
  static bool IsOverFor(const Drivetrain& player);

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

 private:
  bool displayWinnerOnlyOnce = false, tutorialOnlyOnce = false;

  static void ResetPhases();
  void StartLights();
  engine::Sequence ChristmasTree();
  void ShowWinner(int comment);
  void OpenTutorial();
};

}  // namespace game
