#include "engine/core/behaviour.h"
#include "engine/scene/templates.h"
#include "game/career/attack_panels.h"
#include "game/career/main_menu.h"
#include "game/career/solo_challenge_panel.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/state/startup/loading_panel.h"

namespace game {
// Outlives the gallery and adds the bench to the next scene that has a strip.
class BenchLoader : public engine::Behaviour {
 public:
  void Frame() override {
    if (!GMS::race && !GMS::drive) return;
    engine::Templates::Create("scenes/dev/RaceBench");
    object().Destroy();
  }
};

// Every kind of race and challenge at a touch.
class EventGallery : public engine::Behaviour {
 public:
  void Race(bool byTime) {
    GMS::raceByTime = byTime;
    Start(MainMenu::menuRace);
    InstantiateCars::inst->SelectComputerAndDifficulty();
  }

  // The first four can be won with any car, the others with none.
  void Challenge(int number) {
    const struct {
      game::EventChoice& menu;
      float &target, easy, hard;
    } all[] = {{MainMenu::menuTimeAttack, TimeAttackPanel::timeToBeat, 18, 5},
               {MainMenu::menuTimeAttackMile, TimeAttackMilePanel::timeToBeat, 28, 9},
               {MainMenu::menuAccelerationAttack, AccelerationAttackPanel::accelerationTimeToBeat, 9, 1},
               {MainMenu::menuSpeedAttack, SpeedAttackPanel::speedToBeat, 120, 400}};
    auto& chosen = all[number % 4];
    chosen.target = number < 4 ? chosen.easy : chosen.hard;
    GMS::quarterMile = &chosen.menu != &MainMenu::menuTimeAttackMile;
    GMS::raceByTime = true;
    Start(chosen.menu);
  }

  // Skips the entry requirements of the manual or the cosmetic attack.
  void Attack(bool isManual) {
    if (!isManual) CosmeticAttackPanel::DrawFirstRequirements();
    GMS::raceByTime = true;
    Start(isManual ? MainMenu::menuManualAttack : MainMenu::menuCosmeticAttack);
    InstantiateCars::inst->SelectComputerAndDifficulty();
  }

  // Starts a race or a test drive with the controls and read-outs that the game's own scenes don't use.
  void Bench(bool isRace) {
    auto& bench = engine::Object::Create("RaceBenchLoader");
    bench.Add<BenchLoader>();
    bench.Persist();
    if (isRace)
      Race(false);
    else
      LoadingPanel::inst->StartLoadingTestDrive();
  }

 private:
  static void Start(game::EventChoice& menu) {
    menu = true;
    LoadingPanel::inst->StartLoadingRace();
  }
};
BEHAVIOUR(EventGallery, Race, Challenge, Attack, Bench)
}  // namespace game
