#pragma once
#include <string>

#include "game/car/part.h"
#include "game/constants.h"
#include "game/records/car_upgrades.h"
#include "game/state/numbered.h"

namespace game {
// The cars, the coming race, and how far the player got in every event and in the story.
// Car 0 is the project car, 1..60 are the catalogue's.
struct Career {
  inline static int carSelected = 0;                 // the main car; -1: none
  inline static int& lastCarSelected = carSelected;  // It stays the main car while another one is borrowed.
  inline static int maxCarStage = 5;
  inline static int stage5Part = 1, stage6Part = 1,
                    stage7Part = 1;  // which share of that stage's content is open
  inline static float carHp = 500, carPowerRpm = 5000;

  // Of the car in play, which is a borrowed one in some events; CarUpgrades::Of has those of any car.
  static bool IsCarLent();
  static std::string carName();
  static int carStage();  // A lent car comes from the factory.
  static float carStageForPotential();
  inline static const OfCarInPlay<&CarUpgrades::carTier> carTier;
  inline static const OfCarInPlay<&CarUpgrades::upgrade> carUpgrade;        // installed
  inline static const OfCarInPlay<&CarUpgrades::topUpgrade> carTopUpgrade;  // best bought
  inline static const OfCarInPlay<&CarUpgrades::record> record;
  inline static const OfCarInPlay<&CarUpgrades::recordMile> recordMile;
  inline static const OfCarInPlay<&CarUpgrades::recordTrapSpeed> recordTrapSpeed;
  inline static const OfCarInPlay<&CarUpgrades::recordMileTrapSpeed> recordMileTrapSpeed;
  inline static const OfCarInPlay<&CarUpgrades::recordTo100> recordTo100;
  inline static const OfCarInPlay<&CarUpgrades::recordReaction> recordReaction;
  inline static const OfCarInPlay<&CarUpgrades::recordSpeed> recordSpeed;

  // The coming race.
  inline static int currentStage = 1;
  inline static int difficulty = 1, lastDifficultySelected = 1;
  inline static bool quarterMile = true, lastQuarterMileSelected = true;
  inline static float distance = kHalfMile;  // metres
  inline static bool raceByTime = false, lastRaceByTimeSelected = false;
  inline static float hpBracketMin = 200, hpBracketMax = 300;
  inline static bool carHpBracketConfirmed = false;
  inline static bool raceForMedal = false;
  inline static int computerSelected = 1, computerStage = 0;
  inline static std::string computerName = "XXX-XXX";
  inline static bool retryRace = false;
  inline static int dailyRandomCarSelected = 1, weekEndRandomCarSelected = 1, carAttackRandomCarSelected = 1;
  inline static int carsRandomExtend = 10;
  inline static Numbered<int, 21> randomWheels{5,  6,  7,  8,  9,  10, 11, 12, 13, 14, 15,
                                               16, 17, 18, 19, 20, 21, 22, 23, 24, 25};
  inline static int dailyRandomWheelsSelected = 1, weekEndRandomWheelsSelected = 1;
  inline static bool newPersonalBest = false, newCarBest = false;
  inline static bool pause = false;
  inline static float pauseStartTime = 0, pauseTime = 0;
  inline static int todayRaces = 0;

  inline static int stage = 1;     // the highest one reached; 8 when all are won
  inline static int maxStage = 5;  // Stages above it stay closed.

  // The next challenger of each event, from 1; above the total the event is won.
  inline static PerTier<int> tournamentCurrentChallenger{0, 1, 1, 1, 1, 1, 1, 1};
  inline static PerTier<int> ladderCurrentChallenger{0, 1, 1, 1, 1, 1, 1, 1};
  inline static PerTier<int> mvCurrentChallenger{0, 1, 1, 1, 1, 1, 1, 1};
  inline static PerTier<int> tierCurrentChallenger{0, 1, 1, 1, 1, 1, 1, 1};
  inline static int tournamentTotalChallengers = 8, ladderTotalChallengers = 25;
  inline static int mvTotalChallengers = 5, tierTotalChallengers = 5;
  inline static int dailyCurrentChallenger = 1, dailyTotalChallengers = 3;
  inline static int carAttackCurrentChallenger = 1, carAttackTotalChallengers = 3;
  inline static int weekEndCurrentChallenger = 1, weekEndTotalChallengers = 10;
  inline static int timeAttackCurrentChallenger = 1, timeAttackTotalChallengers = 20;
  inline static int timeAttackMileCurrentChallenger = 1, timeAttackMileTotalChallengers = 20;
  inline static int accelerationAttackCurrentChallenger = 1, accelerationAttackTotalChallengers = 20;
  inline static int speedAttackCurrentChallenger = 1, speedAttackTotalChallengers = 20;
  inline static int manualAttackCurrentChallenger = 1, manualAttackTotalChallengers = 20;
  inline static int ghostAttackCurrentChallenger = 1, ghostAttackTotalChallengers = 3;
  inline static int tuneAttackCurrentChallenger = 1, tuneAttackTotalChallengers = 3;
  inline static int cosmeticAttackCurrentChallenger = 1, cosmeticAttackTotalChallengers = 3;

  // The boss of each tier, its last championship challenger.
  inline static PerTier<bool> bossIntro{}, bossChallenged{}, bossDefeated{}, bossDefeatedAlreadyShown{};
  inline static PerTier<std::string> bossName{"",     "Dravik",  "Sollo",  "Marnee",
                                              "Ruxo", "Kesimir", "Voldan", "Zorvek"};
  inline static PerTier<std::string> stageName{"",        "Westmount", "Rosemont", "Ahuntsic", "St-eustache",
                                               "Mirabel", "Old Delh",  "New Delh"};
  inline static std::string managerName = "Lorrah", mecanoName = "Brannic";

  inline static PerTier<bool> gameRewardDone{true};  // Reward 0 counts as given from the start.
  inline static PerTier<bool> showedFirstTimeZone{};
  inline static bool firstCarBought = false;
  inline static bool licensePlateRename = false;
  inline static bool hasRaceRequirement = false;  // The selected car may enter the chosen event.
};

// Whether the car in play has been rated. What was found out about one car says nothing about the next.
class Rated {
 public:
  operator bool() const { return rated == InPlay(); }
  bool operator=(bool isRated) {
    rated = isRated ? InPlay() : Car();
    return isRated;
  }

 private:
  struct Car {
    int number = -2;
    bool isLent = false;
    bool operator==(const Car&) const = default;
  } rated;
  static Car InPlay();
};

// A car's rating from 0 to 1000, and the time of its simulated quarter mile in seconds.
struct Potential {
  inline static float potential = 0, potentialTime = 20, computerPotentialTime = 20;
  inline static Rated potentialChecked;
  inline static bool computerPotentialChecked = false;
};
}  // namespace game
