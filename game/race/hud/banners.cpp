#include "engine/ui/widgets.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "game/wired.h"

// The banners of a race. Each one removes itself after it has been shown.
namespace game {
namespace {
using engine::Animator;
using engine::Behaviour;
using engine::Sequence;

class Ready : public Behaviour {
 public:
  void Frame() override {
    object().Get<Animator>()->SetBool("Show", Race::ready);
    if (Race::christmasEnded || Race::falseStart) object().SetActive(false);
  }
};
BEHAVIOUR(Ready)

// Slides in for a player who is still in neutral after green.
class Go : public Behaviour {
 public:
  void Frame() override {
    auto* car = PlayerModel();
    if (!car) return;
    GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition,
                        Race::go && !Race::finish && car->gear == 1, false, GMS::normalPanelSpeed);
    if (!(car->carStart || Race::falseStartOn || Race::finish) || isLeaving) return;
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

// Is shown until the start lights begin.
class IntroPanel : public Behaviour {
 public:
  void Frame() override {
    if (Race::christmasStart) object().SetActive(false);
  }
};
BEHAVIOUR(IntroPanel)

// How the race is won, and over what distance.
class RaceModePanel : public Behaviour {
 public:
  void Refreshed() override {
    modeText->SetKey(GMS::isMultiPlayer ? "RaceModeOnlineText"
                     : GMS::raceByTime  ? "RaceModeTimeText"
                                        : "RaceModeDistanceText");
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
