#include "engine/ui/widgets.h"
#include "game/car/drivetrain.h"
#include "game/car/players_car.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_race_panel.h"

// Short words over a race; each one goes once it has been said.
namespace game {
namespace {
using engine::Animator;
using engine::Behaviour;
using engine::Sequence;
using engine::Wired;

class Ready : public Behaviour {
 public:
  void Frame() override {
    object().Get<Animator>()->SetBool("Show", Race::ready);
    if (Race::christmasEnded || Race::falseStart) object().SetActive(false);
  }
};
BEHAVIOUR(Ready)

// For who is still standing there.
class Go : public Behaviour {
 public:
  void Frame() override {
    auto* car = PlayersCar();
    if (!car) return;
    GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition,
                        Race::go && car->gear == 1, false, GMS::normalPanelSpeed);
    if (!(car->carStart || Race::falseStartOn) || isLeaving) return;
    isLeaving = true;
    Run(Leave());
  }

 private:
  bool isLeaving = false;
  Sequence Leave() {
    co_await GMS::secondDelay;
    object().SetActive(false);
  }
};
BEHAVIOUR(Go)

class FalseStart : public Behaviour {
 public:
  void Frame() override {
    if (Race::falseStartOn && !isLeaving) {
      isLeaving = true;
      Run(Leave());
    } else if (Race::christmasEnded && !Race::falseStart) {
      object().Destroy();
    }
  }

 private:
  bool isLeaving = false;
  Sequence Leave() {
    co_await GMS::twoSecondDelay;
    object().GetInChildren<Animator>()->SetBool("Show", false);
    co_await GMS::secondDelay;
    object().Destroy();
  }
};
BEHAVIOUR(FalseStart)

class Finish : public Behaviour {
 public:
  void Frame() override {
    object().Get<Animator>()->SetBool("Show", Race::finish);
    if (Race::finish) Run(Leave());
  }

 private:
  Sequence Leave() {
    co_await GMS::secondDelay;
    object().SetActive(false);
  }
};
BEHAVIOUR(Finish)

// What stands there until the lights begin.
class IntroPanel : public Behaviour {
 public:
  void Frame() override {
    if (Race::christmasStart) object().SetActive(false);
  }
};
BEHAVIOUR(IntroPanel)

// Tells who is new here what to touch next.
class RaceHint : public Behaviour {
 public:
  void Started() override {
    constexpr int kRacesToLearn = 3;
    if (GMS::isMultiPlayer || GMS::wins + GMS::loses >= kRacesToLearn) object().SetActive(false);
  }
  void Frame() override {
    auto* car = PlayersCar();
    if (!car) return;
    const Hint& hint = Next(*car);
    bool isShown = hint.key && CameraRace::isAnimationFinish && !TutorialRacePanel::inst;
    object().Get<Animator>()->SetBool("Show", isShown);
    if (!isShown || hintText->icon == hint.icon) return;
    hintText->icon = hint.icon;
    hintText->SetKey(hint.key);
  }

 private:
  struct Hint {
    const char *icon, *key;
  };
  Wired<engine::Text> hintText{this, "hintText"};

  static const Hint& Next(const Drivetrain& car) {
    static constexpr Hint kPedal{"pedal", "HintPedal"}, kRevs{"gauge", "HintRevs"},
        kLaunch{"up", "HintLaunch"}, kShift{"shift", "HintShift"}, kNitro{"nitro", "HintNitro"}, kNone{};
    if (car.carFinish) return kNone;
    if (car.gear > 1) return car.gear == 2 ? kShift : Race::nitroUsed ? kNone : kNitro;
    return !Race::christmasStart ? kPedal : !Race::christmasEnded ? kRevs : kLaunch;
  }
};
BEHAVIOUR(RaceHint)

// How the race is won, and over what distance.
class RaceModePanel : public Behaviour {
 public:
  void Started() override {
    modeText->SetKey(GMS::raceByTime ? "RaceModeTimeText" : "RaceModeDistanceText");
    modeIcon->sprite = GMS::raceByTime ? "timer" : "distance";
    std::string distance = GMS::kph ? (GMS::quarterMile ? "402" : "804") : (GMS::quarterMile ? "1/4" : "1/2");
    distanceText->text = distance + GMS::distanceText;
  }
  void Frame() override { object().Get<Animator>()->SetBool("Show", !CameraRace::isAnimationFinish); }

 private:
  Wired<engine::Text> modeText{this, "modeText"}, distanceText{this, "distanceText"};
  Wired<engine::Image> modeIcon{this, "modeIcon"};
};
BEHAVIOUR(RaceModePanel)
}  // namespace
}  // namespace game
