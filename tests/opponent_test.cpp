/*
 * Races a scripted player against the computer's car and prints how often, and by how much, the
 * player wins. The fixture sets the static game state, builds both cars from bare objects and
 * steps them frame by frame. A run goes through staging, the green light, launch and gear shifts,
 * reads the times from static timers and then destroys all objects, so that many races fit into
 * one process. The test asserts nothing and is disabled, so it must be asked for with
 * --gtest_also_run_disabled_tests.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/log.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/car_timer.h"
#include "game/car/strip_run.h"
#include "game/car/wheel_script.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace game;
using engine::Object;
using engine::Random;
using engine::Ref;

namespace {
constexpr float kFrame = 1 / 60.f;

// Two cars in numbers, side by side on a strip without scenery.
struct Lanes : WorldTest {
  Ref<CarControleScript> player;
  Ref<ComputerControleScript> opponent;

  void SetUp() override {
    engine::Log::enabled = false;
    GMS::loading = GMS::logoScene = false;
    GMS::race = true;
    GMS::distance = StripRun::kQuarterMile;
    GMS::carSelected = GMS::computerSelected = 1;
  }

  static Object& Car(const std::string& name) {
    Object& car = Object::Create(name);
    car.tag = name;
    Object& body = Object::Create("CarBodyWithWheels", &car);
    for (auto [part, z] :
         {std::pair("FrontAxlePosition", 1.3f), {"RearAxlePosition", -1.3f}, {"AxlesPosition", 0.f}})
      Object::Create(part, &body).localPosition = {0, 0.3f, z};
    Object::Create("CenterOfMass", &Object::Create("CarBody", &body)).localPosition = {0, 0.5f, 0};
    return car;
  }
  // The wheel mass is scaled by the car's own tire diameter and width, so these must be set
  // before. Run calls this after a first frame.
  static void Shoe(Drivetrain& car, int wheels) {
    car.wheelMass =
        WheelScript::BaseWheelWeight(wheels) * WheelScript::MassRatio(car.tireDiameter, car.defaultTireWidth);
    car.extraTireGrip = WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(wheels));
  }
  void Place() {
    Object& control = Object::Create("Race");
    control.Add<Race>();
    control.Add<CarTimer>(), control.Add<CarTimerReaction>(), control.Add<CarTimerTo100>();
    control.Add<ComputerTimer>(), control.Add<ComputerTimerReaction>(), control.Add<ComputerTimerTo100>();
    player = Car("Player").Add<CarControleScript>();
    opponent = Car("Computer").Add<ComputerControleScript>();
  }
  void Advance() {
    Frame(kFrame);
    CarControleScript::progression = player->object().Position().z;
    ComputerControleScript::progression = opponent->object().Position().z;
  }
  void Clear() {
    // The loop goes over a copy of the list, so destroying a root cannot upset the iteration.
    for (auto* root : std::vector(engine::World::Roots())) root->DestroyNow();
  }
};
}  // namespace

// ---------------------------------------------------------------- how good a race is it?

struct Contest : Lanes {
  struct Outcome {
    float margin;  // s that the player is ahead
    float time, computerTime;
  };
  Outcome Run(int car, int stage, int wheels, bool nitro, int rival, int rivalStage, int difficulty) {
    GMS::carSelected = car;
    GMS::computerSelected = rival;
    GMS::computerStage = rivalStage;
    GMS::difficulty = difficulty;
    GMS::FullNitro();
    Place();
    std::array<int, CarPart::kCount> stages;
    stages.fill(stage);
    // The cast limits the assignment to the upgrade part of the script and leaves its other fields
    // alone.
    static_cast<UpgradeValues&>(*player) = Upgrades::Of(stages);
    Frame();
    Shoe(*player, wheels);
    Shoe(*opponent, GMS::randomWheels[Random::Range(0, int(GMS::randomWheels.size()))]);
    Race::christmasStart = Race::canShift = true;
    auto hold = [&](float seconds) {
      for (int i = 0; i < int(seconds * 60); ++i) {
        // The throttle opens below the rpm of maximum torque and closes at or above it, which
        // keeps the revs near that point. A hold of 0.25 seconds is 15 frames.
        player->accelerate = player->rpm < player->maxTorqueRpm;
        Advance();
      }
    };
    hold(4);
    Race::christmasEnded = true;
    CarTimerReaction::inst->StartTimer();
    ComputerTimerReaction::inst->StartTimer();
    opponent->ComputerReactionStart();
    hold(0.25f);
    player->accelerate = true;
    player->GearUpButton();
    // Gives up after 2400 frames, which is 40 seconds, in case a car does not finish.
    for (int i = 0; i < 60 * 40 && !(player->carFinish && opponent->carFinish); ++i) {
      Advance();
      auto& me = *player;
      if (me.gear >= 2 && me.gearUp && me.gear <= me.topGear && me.rpm > me.rpmBestShiftPoint - 100)
        me.GearUpButton();
      if (nitro && me.gear >= 3 && !CarNitro::nitroOn && CarNitro::X > 0 && !me.carFinish)
        me.ActivateNitroButton();
    }
    Outcome o{0, CarTimerReaction::playTime1 + CarTimer::playTime,
              ComputerTimerReaction::playTime1 + ComputerTimer::playTime};
    o.margin = o.computerTime - o.time;
    Clear();
    return o;
  }
};

TEST_F(Contest, DISABLED_OfAllTiers) {
  const int kStages[] = {0, 3, 5};
  for (int wheels : {1, 12})
    for (bool nitro : {false, true}) {
      std::printf("wheels %d nitro %d\n", wheels, nitro);
      for (int tier = 1; tier <= 5; ++tier)
        for (int difficulty = 1; difficulty <= 3; ++difficulty) {
          int rival = kStages[difficulty - 1];
          std::printf("tier %d difficulty %d:", tier, difficulty);
          for (int less : {0, 1, 2, 3}) {
            int stage = rival - less;
            // Against a rival at stage 0 only the equal stage is left; at 3 or 5 all four columns
            // are raced.
            if (stage < 0) continue;
            std::vector<float> margins;
            // Tier 1 covers cars 1 to 5 and tier 5 cars 21 to 25. The player takes the five in
            // turn, while the rival is drawn from the same five.
            int first = 5 * tier - 4;
            for (int race = 0; race < 100; ++race)
              margins.push_back(Run(first + race % 5, stage, wheels, nitro, Random::Range(first, first + 5),
                                    rival, difficulty)
                                    .margin);
            // Once sorted, indices 50, 10 and 90 give the median and the range without the extreme
            // tenths. With 100 races the number of wins is already the percentage.
            std::ranges::sort(margins);
            auto wins = std::ranges::count_if(margins, [](float m) { return m > 0; });
            std::printf("  | %3d %% %+.2f (%+.2f..%+.2f)", int(wins), margins[50], margins[10], margins[90]);
          }
          std::printf("\n");
        }
    }
}
