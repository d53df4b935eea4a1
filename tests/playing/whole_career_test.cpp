// The career from the first start to the fifth boss, by touches alone and with earned means. It fails on a
// dead end, a logged error or a wrong payment.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <numeric>

#include "engine/core/world.h"
#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/car/potential_run.h"
#include "game/career/map_event.h"
#include "game/garage/garage_stage.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/black_screen.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "tests/playing/player.h"

namespace {
using namespace engine;
using namespace game;
using std::string, std::to_string;

constexpr int kLastTier = 5;

// ---------------------------------------------------------------- what to buy

int Tier() { return std::min(GMS::stage, kLastTier); }
int WantedCar() { return std::array{1, 6, 11, 17, 24}[Tier() - 1]; }
CarUpgrades& Mine() { return CarUpgrades::Of(std::max(GMS::carSelected, 0)); }
int Kits() { return std::accumulate(Mine().upgrade.begin(), Mine().upgrade.end(), 0); }
int Rating(int stages) { return int(PotentialRun::CheckPotential(GMS::carSelected, float(stages) / 3)); }

// The button that pays for the wanted car; empty while it is too dear. The last car costs gold.
string Till() {
  int car = WantedCar(), price = GMS::carPrice[car];
  if (Tier() == kLastTier) return GMS::goldMedal >= price / GMS::goldMedalRatio ? "fortuneCarPanel" : "";
  return GMS::money >= price ? "moneyCarPanel" : "";
}
bool WantsCar() {
  return GMS::carSelected != WantedCar() && (GMS::carBought[WantedCar()] || !Till().empty());
}

int KitPrice(int part) {
  float base = GMS::BaseUpgradeCost(Mine().carTier, GMS::baseCost[part]);
  return GMS::StageMultiplicator(Mine().upgrade[part] + 1, base);
}

// The part whose next kit brings most for its price, or -1. The car stays within its championship's limit.
int NextKit() {
  if (GMS::carSelected != WantedCar()) return -1;
  int rated = 0, best = -1;
  while (rated < 21 && Rating(rated + 1) <= GMS::MaxPotentialOnTier(Tier())) ++rated;
  const int last[] = {7, 7, rated - 14, 7, 7}, worth[] = {3, 1, 1, 2, 1};
  for (int part = 0; part < 5; ++part)
    if (Mine().upgrade[part] < last[part] &&
        (best < 0 || KitPrice(part) * worth[best] < KitPrice(best) * worth[part]))
      best = part;
  return best;
}
bool WantsKit() { return NextKit() >= 0 && KitPrice(NextKit()) <= GMS::money; }

class CareerPlayer : playing::Player {
 public:
  void Play() {
    while (GMS::stage <= kLastTier || !GMS::mainMenu) {
      Require(seconds < progressAt + 240, "nothing has moved on for four minutes");
      Require(races < 1500, "tier " + to_string(Tier()) + " can't be won");
      Wait(0.1f);
      if (GMS::logoScene || GMS::loading) continue;
      if (GMS::startGameScene) Tap({640, 360});
      if (!BlackScreen::isFinish || Answer()) continue;
      if (GMS::playerHome) Hub();
      if (GMS::garage) Garage();
      if (GMS::mainMenu) Map();
      if (GMS::race && !GMS::loading) RunRace();
    }
    std::printf("The last boss is beaten after %d races and %.1f hours.\n", races, seconds / 3600);
  }

 private:
  // Closes a popup or follows a hint; false if there is none.
  bool Answer() {
    static const std::vector<string> answers{
        "CollectButton",      "RewardHurry",         "LevelUpAccept",  "EventCompletedAccept",
        "NotificationAccept", "NewChallengerAccept", "ScenarioAccept", "VersusTouch",
        "cancelButton",       "acceptButton",        "HpPanelAccept",  "RateLater",
        "ClosePerks",         "closeButton"};
    if (auto controls = Touchable(answers); !controls.empty()) {
      Press(string(controls.back()->name));
      Wait(0.25f);
      return true;
    }
    return !GMS::race && FollowHint();
  }

  bool FollowHint() {
    for (auto& guide : World::FindAll<TutorialPanel>()) {
      if (!guide->object().activeInHierarchy() || !guide->IsPointing()) continue;
      Wait(0.3f);
      if (auto control = guide ? guide->HintedControl() : nullptr) {
        Remember("hint at " + control->name);
        Tap(Interface::MiddleOf(*control), 2);
      }
      return true;
    }
    return false;
  }

  void Hub() {
    if (!PlayerHome::inst->isAnimationFinish) return Tap({640, 300});
    if (GMS::carSelected < 0 || !Ready("ContinueMainSelectionPanel")) return;
    int car = WantedCar(), shown = PlayerHome::carDisplay;
    if (races == 0 || !WantsCar())
      Press(WantsKit() ? "GarageMainSelectionPanel" : "ContinueMainSelectionPanel");
    else if (shown != car)
      Press(shown < car ? "NextCar" : "PreviousCar");
    else
      Press(GMS::carBought[car] ? "GetInButton" : Till());
  }

  void Garage() {
    if (GMS::aTutorialIsOn || GMS::openMecanoScenario) return;
    if (Ready("SaveTuneAccept")) return PayForKit();
    // The lesson leaves a kit in the cart, which comes out first.
    auto inCart = [](int part) { return GarageStage::inst->currentUpgrade[part] > Mine().upgrade[part]; };
    int wanted = WantsKit() ? NextKit() : -1, part = wanted;
    for (int other = 0; other < 5; ++other)
      if (other != wanted && inCart(other)) part = other;
    if (part < 0)
      Press("backButton");
    else if (!GarageStage::open[part])
      Press(std::array{"Engine", "Transmission", "Chassis", "Wheels", "Nitro"}[part] +
            string("MainSelectionPanel"));
    else
      Press(part != wanted ? "backStageButton" : inCart(part) ? "CheckOut" : "nextStageButton");
    Wait(0.4f);
  }

  void PayForKit() {
    long money = GMS::money, kits = Kits(), price = KitPrice(NextKit()), shown = NumberIn("SaveTuneAccept");
    Press("SaveTuneAccept");
    Require(shown == price && money - GMS::money == price && Kits() == kits + 1,
            "a kit for " + to_string(price) + " showed " + to_string(shown) + " and cost " +
                to_string(money - GMS::money));
    progressAt = seconds;
  }

  // An event that was lost is tried again once the car has that many more kits.
  bool IsWorthTrying(const string& event, int moreKits) {
    auto lost = lostWithKits.find(event + to_string(Tier()));
    return lost == lostWithKits.end() || Kits() >= lost->second + (NextKit() < 0 ? 1 : moreKits);
  }

  // The next event, and the bet if it is a single race.
  std::pair<string, int> Choose() {
    int tier = Tier();
    auto& stage = Mine().upgrade;
    if (GMS::carSelected != WantedCar()) return {"Races", 1};
    bool isStrong = Rating(stage[0] + stage[1] + stage[2]) >= GMS::MaxPotentialOnTier(tier) - 15;
    if (isStrong && IsWorthTrying("Championship", 1)) return {"Championship", 0};
    for (auto [event, moreKits] : {std::pair{"Ladder", 2}, {"TierCup", 3}})
      if (!MapEvent::Named(event).IsComplete(tier) && IsWorthTrying(event, moreKits)) return {event, 0};
    if (NextKit() < 0) return {"Championship", 0};
    if (IsWorthTrying("Tournament", 1) || races % 12 == 0 || GMS::tournamentCurrentChallenger[tier] > 1)
      return {"Tournament", 0};
    return {"Races", IsWorthTrying("Races", 3) ? 3 : 1};
  }

  void Map() {
    if (GMS::aTutorialIsOn || GMS::openHelperScenario || GMS::openVersusScenario || GMS::stage > kLastTier)
      return;
    auto [event, bet] = Choose();
    auto* chosen = MapEvent::Chosen();
    bool goesHome = races > 0 && (WantsCar() || WantsKit());
    if (chosen && (goesHome || chosen->name != event || GMS::currentStage != Tier())) {
      Key("Escape");
      Wait(0.5f);
    } else if (goesHome) {
      Press("backButton");
    } else if (chosen) {
      string betButton = std::array{"", "Novice", "Amateur", "Pro"}[bet];
      if (bet && GMS::lastDifficultySelected != bet) return void(Press(betButton));
      promised = NumberIn(bet ? betButton + "Text" : "prizeText");
      Press("GoRaceButton");
    } else if (string zone = "Zone" + to_string(Tier()); Press(zone + event)) {
      Require(!MapEvent::Chosen() || GMS::currentStage == Tier(), "the event of another tier opened");
      Wait(0.3f);
    } else if (Press(zone + "Marker") || Press(zone + "ArrowButton")) {
      Wait(1.5f);
    } else if (++looks % 15 == 0) {
      Drag({640, 650}, {200, 0});
    }
  }

  void RunRace() {
    string event = MapEvent::Chosen() ? MapEvent::Chosen()->name : "";
    long money = GMS::money;
    WaitFor(
        "the pedal", [] { return Ready("AcceleratorPedalButton"); },
        [&] {
          if (!CameraRace::isAnimationFinish) Tap({640, 100});
          Answer();
        });
    Wait(0.7f);
    Drive();
    auto& results = ResultsScreen::inCharge;
    WaitFor(
        "the results", [&] { return results && results->isActive; }, [] {});
    bool won = RaceFinish::winner;
    if (!won) lostWithKits[event + to_string(GMS::currentStage)] = Kits();
    WaitFor(
        "the pay", [&] { return GMS::money != money || Ready("NextButton"); },
        [&] { Answer() || Press("SkipResults"); });

    long paid = GMS::money - money, shown = NumberIn("totalEarnNumberText"), prize = Results::inst->moneyGain;
    Require(shown < 0 || paid == shown,
            event + " showed " + to_string(shown) + " and paid " + to_string(paid));
    if (won && promised > 0 && (event == "Races" || event == "Ladder" || event == "TierCup"))
      Require(prize == promised,
              event + " promised " + to_string(promised) + " and gave " + to_string(prize));
    promised = -1;

    WaitFor(
        "the way out", [] { return GMS::loading || !GMS::race; }, [&] { Answer() || Press("NextButton"); });
    ++races;
    progressAt = seconds;
  }

  // Holds the revs at the torque peak, launches on green, shifts at the best point and fires the nitro once
  // the tyres grip.
  void Drive() {
    constexpr float kReaction = 0.15f;
    auto car = CarControleScript::carScript;
    Vec2 pedal = Interface::MiddleOf(*Ready("AcceleratorPedalButton"));
    bool isDown = false, hasFired = false;
    auto foot = [&](bool down) {
      if (std::exchange(isDown, down) != down)
        Input::FeedTouch(1, pedal, down ? Touch::kBegan : Touch::kEnded);
    };
    auto tap = [&](const char* name) {
      auto* control = Ready(name);
      if (control) Tap(Interface::MiddleOf(*control), 2);
      return control != nullptr;
    };
    foot(true);
    Wait(0.1f);
    for (double start = seconds, redAt = seconds; !car->carFinish; Frame()) {
      if (seconds > start + 90) Require(false, "the race has no end");
      bool isTaught =
          TutorialRacePanel::IsObligatory() && TutorialRacePanel::number < TutorialRacePanel::kNext;
      if (isTaught && GMS::pause) {
        FollowHint();
      } else if (car->gear == 1) {
        if (!Race::christmasEnded) redAt = seconds;
        foot(Race::christmasEnded || car->rpm < car->maxTorqueRpm - 100);
        if (seconds > redAt + kReaction) tap("GearUpButton");
      } else if (isTaught || !car->gearUp) {
        continue;
      } else if (car->gear <= car->topGear &&
                 car->speedRpm >= std::min(car->rpmBestShiftPoint - 100, car->engineMaxRpm - 30)) {
        tap("GearUpButton");
      } else if (!hasFired && !CarNitro::nitroOn && !car->wheelSpin && car->carSpeed > 30 &&
                 car->carTractiveEffort < car->tireMaxGrip * 0.95f) {
        hasFired = tap("NitroClusterPanel");
      }
    }
    foot(false);
  }

  void WaitFor(const string& what, const std::function<bool()>& isThere,
               const std::function<void()>& meanwhile) {
    for (double end = seconds + 90; !isThere(); Wait(0.1f)) {
      Require(seconds < end, what + " never came");
      meanwhile();
    }
  }

  std::map<string, int> lostWithKits;
  double progressAt = 0;
  long promised = -1;
  int races = 0, looks = 0;
};

TEST(WholeCareer, LeadsFromTheLogoToTheFifthBoss) {
  string folder = testing::TempDir() + "mv2-career-" + to_string(getpid());
  EXPECT_TRUE(playing::Player::Session(folder, 1, [] { CareerPlayer().Play(); }));
  std::filesystem::remove_all(folder);
}
}  // namespace
