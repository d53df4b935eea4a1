// Random taps, drags and keys on every screen. It fails on a crash, a hang, a dead end, a logged error, a
// broken number on the screen, a currency that changes without a reason, a restart that changes a stored
// value, or where the game disagrees with itself, see agreement.h. For a longer run with other seeds:
//   MV2_SEED=100 MV2_MINUTES=600 build/play/playing --gtest_filter='*RandomPlay*'
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <random>
#include <sstream>

#include "engine/core/world.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "engine/ui/walk.h"
#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/career/reward_panel.h"
#include "game/hub/shared/popup.h"
#include "game/race/race.h"
#include "game/race/results/results.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/pref_arrays.h"
#include "game/state/stored.h"
#include "game/tutorial/scenario_helper.h"
#include "game/tutorial/tutorial_home_panel.h"
#include "game/tutorial/tutorial_main_menu_panel.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "tests/playing/agreement.h"
#include "tests/playing/player.h"
#include "tests/playing/twin.h"

namespace {
using namespace engine;
using game::GMS, game::Race, game::RewardPanel, game::Stored, std::string;

constexpr int kSessionMinutes = 5;  // on average

auto& touches = playing::Shared<std::array<int, 1 << 16>>();

class RandomPlayer : playing::Player {
 public:
  explicit RandomPlayer(int seed) : dice(seed) {}

  void Play() {
    for (double end = 2 * kSessionMinutes * 60 * Fraction(); seconds < end;) {
      if (!isStarted && !GMS::logoScene && !GMS::startGameScene && !GMS::loading) {
        isStarted = true;
        CompareWithLastSession();
      }
      if (Scenes::Current() != scene) {
        scene = Scenes::Current();
        wantsToRace = Chance(0.6);
        isHasty = Chance(0.4);
        changedAt = seconds;
        payments = 0;
      }
      if (Chance(0.02)) frameTime = OneOf({1 / 144.f, 1 / 60.f, 1 / 30.f, 1 / 30.f, 1 / 15.f, 0.1f});
      CheckForDeadEnd();
      CheckTexts();
      if (string found = playing::Disagreement(dice()); !found.empty()) Require(false, found);
      if (!wantsToRace || !Drive()) Act();
      if (Chance(isHasty ? 0.4 : 0.95)) Wait(Fraction() * (Chance(0.1) ? 3.f : 0.7f));
    }
    Leave();
  }

 private:
  float Fraction() { return float(dice() >> 8) / (1 << 24); }
  bool Chance(double share) { return Fraction() < share; }
  int Below(int count) { return int(dice() % count); }
  template <class T>
  T OneOf(std::initializer_list<T> all) {
    return all.begin()[Below(int(all.size()))];
  }
  Vec2 Anywhere() { return Vec2{Fraction(), Fraction()} * Canvas::kSize; }

  // How often this control was touched in all sessions, or one whose name differs only in a number.
  int& Touches(const Object& control) {
    string kind = scene + control.name;
    std::erase_if(kind, [](char c) { return c >= '0' && c <= '9'; });
    return touches[std::hash<string>()(kind) % touches.size()];
  }

  // Controls that were seldom touched come first, and those that lead on to a race or to the settings.
  Vec2 AnyControl() {
    Object* chosen = nullptr;
    float sum = 0;
    auto lesson = World::Find<game::TutorialPanel>();
    Object* hinted = lesson && lesson->IsPointing() ? lesson->HintedControl().Get() : nullptr;
    for (auto* control : Touchable()) {
      auto has = [&](const char* part) { return control->name.find(part) != string::npos; };
      float weight = 1 / std::pow(2.f + float(Touches(*control)), 1.5f);
      if (has("CheckOut") || has("Accept") || has("Zone") || has("Settings")) weight *= 4;
      if (control == hinted) weight += 0.1f;  // Two arrows touched in turn would never reach an item.
      if (wantsToRace && (has("GoRace") || has("ContinueMain") || has("Resume") || has("ready"))) weight += 3;
      if (has("QuitGamePanelAccept") || (wantsToRace && has("QuitRacePanelAccept"))) weight = 0.02f;
      sum += weight;
      if (Chance(weight / sum)) chosen = control;
    }
    isList = chosen && chosen->Get<ScrollView>();
    if (!chosen) return Anywhere();
    ++Touches(*chosen);
    Remember(chosen->name);
    return Interface::MiddleOf(*chosen);
  }

  // Elsewhere than on a list the wheel is a pinch.
  void Scroll(Vec2 at) {
    Input::FeedWheel(at, float(Below(20) - 12));
    Frame();
  }

  void AnyKey() {
    string key = OneOf({"Escape", "Escape", "Escape", "Space", "P", "P", "O", "C", "PageUp", "PageDown", "Up",
                        "Return", "Backspace"});
    Remember("key " + key);
    Key(key);
  }

  bool Drive() {
    if (!Race::start && Ready("AcceleratorPedalButton") && Chance(0.5)) {
      Remember("launch");
      Input::FeedKey("Up", true);
      for (int i = 0; i < 80 && !Race::start; ++i) Wait(0.1f);
      Key("P");
    }
    if (!(GMS::race || scene == "RaceSolo") || GMS::pause || !Race::start || Race::finish || Chance(0.2))
      return false;
    Wait(1 + 2 * Fraction());
    Key(OneOf({"P", "P", "P", "Space"}));
    return true;
  }

  void Act() {
    float which = Fraction();
    if (InputField::focused && which < 0.5f) {
      Remember("type");
      Input::FeedText(OneOf({"a", "É<b>%s{0}", "-99999999999", "1e99", "🏁", "WWWWWWWWWWWWWWWWWWWW", "../_"}));
      Frame();
    } else if (which < 0.52f) {
      Vec2 at = AnyControl();
      isList ? Scroll(at) : Tap(at);
    } else if (which < 0.62f) {
      Remember("twice");
      Vec2 at = AnyControl();
      Tap(at);
      Wait(0.1f * Fraction());
      Tap(at);
    } else if (which < 0.71f) {
      Remember("while holding");
      Vec2 held = AnyControl();
      Touch(1, held, Touch::kBegan);
      Chance(0.6) ? Tap(AnyControl(), 2) : AnyKey();
      Touch(1, held, Touch::kEnded);
    } else if (which < 0.82f) {
      Remember("drag");
      Vec2 from = Chance(0.7) ? AnyControl() : Anywhere(), way = Anywhere() - Canvas::kSize / 2.f;
      Drag(from, way, 1 + Below(10));
    } else if (which < 0.86f) {
      Remember("tap anywhere");
      Tap(Anywhere());
    } else if (which < 0.93f) {
      AnyKey();
    } else if (which < 0.97f) {
      Remember("wheel");
      Scroll(AnyControl());
    } else if (isStarted) {
      LeaveTheWindow();
    }
  }

  void LeaveTheWindow() {
    Input::LetGo();
    World::Focus(false);
    if (Chance(0.5)) {
      Remember("lose focus");
      Wait(2 * Fraction());
    } else {
      Remember("minimise");
      World::Pause(true);
      Utc() += OneOf({1, 30, 3600, 90000});
      World::Pause(false);
    }
    World::Focus(true);
    Frame();
  }

  // The same controls, or none, for three minutes lead nowhere.
  void CheckForDeadEnd() {
    string names;
    for (auto* control : Touchable()) names += control->name;
    if (std::exchange(controls, names) != names) changedAt = seconds;
    if (seconds > changedAt + 40) wantsToRace = false;
    Require(seconds < changedAt + 180, "this is a dead end");
  }

  void CheckTexts() {
    string broken;
    WalkCanvases([](const Canvas&) { return true; },
                 [&](const Place& place) {
                   for (auto* graphic : place.rectangle->Others().graphics)
                     if (auto* text = dynamic_cast<Text*>(graphic); text && place.alpha > 0.05f)
                       for (std::string_view bad : {"nan", "inf", "2147483", "2,147,483"})
                         if (size_t at = text->text.find(bad); at != string::npos) {
                           auto isLetter = [&](size_t i) {
                             return i < text->text.size() && (text->text[i] & 0xC0);
                           };
                           if (!isLetter(at - 1) && !isLetter(at + bad.size()))
                             broken = place.object->name + " shows " + text->text;
                         }
                 });
    Require(broken.empty(), broken);
  }

  static string LastSession() { return Files::Data("last-session"); }

  // All that the game keeps, as it is in memory, one value a line, but for where the cameras stand and what
  // goes by the clock.
  static string Values() {
    using enum Stored::Group;
    constexpr std::array kLeftOut{kNowhere, kViews, kPlayTime, kDailySale, kFreeRewards};
    std::ostringstream out;
    auto write = [&](const auto& value) {
      if constexpr (requires { out << *value + 0; })
        out << ' ' << *value + 0;  // No difference between 0 and -0.
      else if constexpr (requires { out << *value; })
        out << ' ' << *value;
      else if constexpr (requires { value->r; })
        out << ' ' << value->r << ' ' << value->g << ' ' << value->b << ' ' << value->a;
      else if constexpr (requires { value.size(); })
        for (auto one : value) out << ' ' << one;
    };
    for (int car = 0; car <= game::kCatalogueCars; ++car) {
      game::CarLogos::Of(car);  // Loads it.
      game::CarUpgrades::Of(car).LoadOnce();
    }
    game::CreateCar::WithInstalledBuild([&] {
      for (auto* list : {&Stored::InSavedGame(), &Stored::OnlyHere()})
        for (auto& field : *list) {
          if (std::ranges::count(kLeftOut, field.group)) continue;
          out << field.key;
          std::visit(write, field.place);
          out << '\n';
        }
    });
    return out.str();
  }

  // Every start begins with ranked races and the automatic quality, and the first lessons begin again until
  // they are finished. The race's lesson isn't repeated once its race counts.
  static void BeginAnew() {
    using game::ScenarioHelper, game::TutorialHomePanel, game::TutorialMainMenuPanel, game::TutorialRacePanel;
    GMS::lastRankedMatchForMultiplayer = GMS::useAdaptiveQuality = true;
    if (!TutorialRacePanel::obligatedPartDone) {
      TutorialRacePanel::obligatedPartDone = Preferences::GetInt("TutorialRaceObligatedPart");
      TutorialRacePanel::number = TutorialRacePanel::obligatedPartDone ? TutorialRacePanel::kMore : 0;
    }
    if (TutorialHomePanel::number < TutorialHomePanel::kFirstStepsDone) {
      TutorialHomePanel::number = 0;
      ScenarioHelper::helperScenario0Done = false;
    }
    if (TutorialMainMenuPanel::number < TutorialMainMenuPanel::kDone) {
      TutorialMainMenuPanel::number = TutorialMainMenuPanel::kTier;
      ScenarioHelper::helperScenario1Done = false;
    }
    ScenarioHelper::helperScenarioNumber = Preferences::GetInt("HelperScenarioNumber");
  }

  // Ends the game at any moment, and keeps what it would have gone on with in its next scene. A fork of the
  // process goes there.
  void Leave() {
    // Behind the line it depends on how the game ends whether the race counts, and a fork can't go on
    // loading. A new name is told to the boards in the next frame, and a speed record is kept when the car
    // gets no faster.
    if (InputField::focused) InputField::focused->Deactivate();
    auto isUnsettled = [] {
      auto car = game::CarControleScript::carScript;
      if (GMS::loading || !car) return GMS::loading;
      auto results = game::Results::inst;
      bool isFastest =
          car->carSpeed > 0 && car->carSpeed >= game::CarUpgrades::Of(GMS::CarToDisplay()).recordSpeed;
      return (car->canCheckForSpeedRecord && isFastest) || (results && car->carFinish && !results->isActive);
    };
    Frame();
    double end = seconds + 60;
    do Frame();
    while (isUnsettled() && seconds < end);
    if (isUnsettled()) throw GameKilled();  // A car creeps up to its top speed for minutes.
    Utc() += 600;
    std::fflush(nullptr);
    if (pid_t child = fork()) {
      int status = 0;
      waitpid(child, &status, 0);
      Require(status == 0, "the game can't go on");
      // The fork doesn't know that a race counts as lost when its window is closed.
      bool isUnderWay = (GMS::race || GMS::drive) && !Race::resultsPanelOn;
      if (Chance(0.5) || isUnderWay) throw GameKilled();
      return;
    }
    BeginAnew();
    string kept = LastSession();
    Files::SetData(kept + "-aside");
    Preferences::Detach();
    for (auto* next : {"StartGame", "PlayerHome"}) {
      Scenes::Load(next);
      Wait(0.5f);
    }
    for (auto source : {RewardPanel::kClaim, RewardPanel::kLevel, RewardPanel::kEvent})
      RewardPanel::Pay(source);
    GMS::CheckMaxCurrency();
    Files::Write(kept, Values());
    _exit(0);
  }

  // A restart changes nothing, unless the race that was left brings a new level now: its gifts wait for a
  // popup.
  void CompareWithLastSession() {
    std::istringstream before(Files::Read(LastSession()).value_or("")), now(Values());
    Files::Delete(LastSession());
    if (GMS::openLevelUp) return;
    string changed;
    for (string old, line; std::getline(before, old) && std::getline(now, line);)
      if (old != line) changed += "\n  " + old + " became" + line.substr(line.find(' '));
    Require(changed.empty(), "the restart changed" + changed);
  }

  void AfterFrame() override {
    if (!Input::Touches().empty() || Input::KeyDown("Escape") || Input::KeyDown("Return"))
      touchedAt = seconds;
    if (GMS::openSavedGames) savedGameAt = seconds;
    std::array now{GMS::money, GMS::token, GMS::bronzeMedal, GMS::silverMedal, GMS::goldMedal};
    auto before = std::exchange(purse, now);
    if (GMS::loading) payments = 0;
    if (GMS::logoScene || seconds < savedGameAt + 5 || now == before) return;
    for (size_t i = 0; i < now.size(); ++i) {
      string currency = std::array{"money", "tokens", "bronze", "silver", "gold"}[i];
      Require(now[i] >= 0, currency + " went negative");
      Require(now[i] >= before[i] || seconds < touchedAt + 0.5, currency + " fell without a touch");
      Require(now[i] - before[i] <= (i ? 5000 : 2000000), currency + " jumped");
    }
    bool isGift = game::Popup::Frontmost(game::Popup::kCovers);  // out of the store or a crate
    if (GMS::race && !isGift && now[0] > before[0]) Require(++payments <= 4, "one race pays again and again");
  }

  std::mt19937 dice;
  string scene, controls;
  std::array<int, 5> purse{};
  double changedAt = 0, touchedAt = 0, savedGameAt = 0;
  int payments = 0;
  bool isStarted = false, wantsToRace = false, isHasty = false, isList = false;
};

// A player who has come to that tier's boss, with several cars and plenty of everything, or even with all
// that can be bought.
void WriteProfile(const string& folder, int tier, bool hasAll) {
  Preferences::Open(folder);
  // clang-format off
  for (auto [key, value] : std::initializer_list<std::pair<const char*, int>>{
      {"Money", 2500000}, {"Token", 3000}, {"BronzeMedal", 60}, {"SilverMedal", 60}, {"GoldMedal", 40},
      {"MechanicTuneCount", 5}, {"TireGripBonusCount", 5}, {"ShiftBonusCount", 5}, {"Stage", tier},
      {"CurrentStage", tier - 1}, {"FirstCarBought", 1}, {"Wins", 90}, {"Loses", 30},
      {"HelperScenario0Done", 1}, {"TutorialHomeNumber", 20}, {"HelperScenario1Done", 1},
      {"TutorialMainMenuNumber", 20}, {"ScenarioMecanoIntroductionDone", 1}, {"TutorialTune", 0},
      {"TutorialGarage", 0}, {"TutorialBodyshop", 0}, {"TutorialRace", 0}, {"TutorialRaceObligatedPart", 1},
      {"GameReward0Done", 1}, {"Ladder3CurrentChallenger", 24}, {"Tier3CurrentChallenger", 5}})
    Preferences::SetInt(key, value);
  // clang-format on
  for (int below = 1; below < tier; ++below) {
    string number = std::to_string(below);
    Preferences::SetInt("MV" + number + "CurrentChallenger", 6);
    Preferences::SetInt("GameReward" + number + "Done", 1);
    for (auto* step : {"Intro", "Defeated", "DefeatedAlreadyShown"})
      Preferences::SetInt("Boss" + number + step, 1);
  }
  Preferences::SetInt("MV" + std::to_string(tier) + "CurrentChallenger", hasAll ? 5 : 4);
  std::vector<bool> cars(61), all(61, true);
  std::fill_n(cars.begin(), 26, hasAll);
  for (int car : {0, 1, 2, 6, 11, 16}) cars[car] = true;
  game::PrefArrays::SetBoolArray("CarBought", cars);
  for (auto* items : {"Color", "CompleteLogo", "HoodLogo", "SideLogo", "Wheels", "Spoiler"})
    if (hasAll) game::PrefArrays::SetBoolArray(items + string("Bought"), all);
  int car = hasAll ? 24 : 11;
  Preferences::SetInt("CarSelected", car);
  for (string part : {"Engine", "Transmission", "Chassis", "Tire", "Nitro"})
    for (auto* kind : {"Upgrade", "TopUpgrade"})
      Preferences::SetInt("Car" + std::to_string(car) + part + kind, hasAll ? 7 : 4);
  Preferences::SetString("Name", hasAll ? "KESTREL" : "NIGHTJAR");
  Preferences::SetFloat("TotalPlayedTime", hasAll ? 90000 : 36000);
  Preferences::Close();
}

int Setting(const char* name, int otherwise) { return getenv(name) ? std::atoi(getenv(name)) : otherwise; }

struct RandomPlay : testing::TestWithParam<string> {};

// In the last one, a single account plays on three devices in turn, each of which has another game.
TEST_P(RandomPlay, FindsNothing) {
  std::vector<string> devices{"Fresh", "Rich", "Champion"};
  bool isShared = GetParam() == "Everywhere";
  if (!isShared) devices = {GetParam()};
  string folder = testing::TempDir() + "mv2-random-" + std::to_string(getpid()) + GetParam() + "/";
  for (auto& device : devices)
    if (device != "Fresh") WriteProfile(folder + device, device == "Rich" ? 4 : 5, device == "Champion");
  playing::Twin twin;
  int first = Setting("MV2_SEED", 1), sessions = Setting("MV2_MINUTES", 10) / kSessionMinutes;
  for (int seed = first; seed < first + sessions; ++seed)
    EXPECT_TRUE(playing::Player::Session(folder + devices[seed % devices.size()], seed,
                                         [&] {
                                           if (isShared) setenv("MV2_CLOUD", (folder + "cloud").c_str(), 1);
                                           platform::Relay::Use(&twin);
                                           RandomPlayer(seed).Play();
                                         }))
        << "seed " << seed;
  std::filesystem::remove_all(folder);
}
INSTANTIATE_TEST_SUITE_P(Players, RandomPlay, testing::Values("Fresh", "Rich", "Champion", "Everywhere"),
                         [](auto& info) { return info.param; });
}  // namespace
