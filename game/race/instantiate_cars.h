#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "game/state/numbered.h"

namespace game {

// The car that an event lends to the player.
struct LentCar {
  int &car, &wheels;
  bool& isToDraw;
  std::vector<int>& recent;  // Draws that don't come again for a while.

  int Drawn() const;    // The car; it is drawn when it is first asked for.
  void Expect() const;  // Has it ready.
};

// Spawns the cars of every scene and chooses the opponent for an event. It is created in the first scene and
// persists.
class InstantiateCars : public engine::Behaviour {
 public:
  inline static engine::Ref<InstantiateCars> inst;
  engine::Ref<engine::Object> player, computer;        // The start positions.
  engine::Ref<engine::Object> playerCar, computerCar;  // The cars end with their scene.
  int lane = 0;  // of the player: 1 "StartPosition1" on the right, 0 "StartPosition2"

  inline static int computerCarBodyNumber = 1;
  // Opponents that an event keeps until its results ask for another; by tier.
  inline static PerTier<int> tournamentLastComputerSelected{1, 1, 1, 1, 1, 1, 1, 1};
  inline static PerTier<int> ladderLastComputerSelected{1, 1, 1, 1, 1, 1, 1, 1};
  inline static PerTier<bool> resetTournamentComputer{true, true, true, true, true, true, true, true};
  inline static PerTier<bool> resetLadderComputer{true, true, true, true, true, true, true, true};
  inline static bool resetDailyComputer = true, resetWeekEndComputer = true, resetCarAttackComputer = true;
  // Recent draws.
  inline static std::vector<int> dailyLastComputerSelected, weekEndLastComputerSelected,
      carAttackLastComputerSelected;

  static int ModelOf(int car);  // The project car has the model of its chassis.
  void InstantiateCar(int carSelected);
  void InstantiateComputerCar();
  void InstantiateCreateCar();  // the project car
  void InstantiateCarHome();    // the one that the hub shows
  void RandomCar();             // the one that the event lends
  void ReInstantiateLastCar();  // the selected one
  void DisableCars();
  void DestroyCars();
  void SelectComputerAndDifficulty();
  static void ResetComputerBody(PerTier<bool>& reset);  // The next selection draws a new opponent.
  static void DrawAnew();                               // So does every event's.

  void Created() override;

 private:
  void SceneLoaded(const std::string& name);
  void RaceLoaded(const std::string& name);
  void SpawnPlayer(int model, int car);
  void AddComponentsToCar(int car);
};

}  // namespace game
