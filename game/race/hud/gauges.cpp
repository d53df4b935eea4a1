#include "engine/core/clock.h"
#include "engine/ui/widgets.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "game/wired.h"

// Small gauges, each of them on its own.
namespace game {
namespace {
using engine::Behaviour, engine::Clamp01, engine::Clock, engine::Image, engine::Lerp;

void Show(const Behaviour& badge, bool value) {
  badge.object().Get<engine::Animator>()->SetBool("Show", value);
}

// The gear was changed with the throttle held.
class PowerShift : public Behaviour {
 public:
  void Frame() override {
    if (auto* car = PlayerModel()) Show(*this, car->powerShift);
  }
};
BEHAVIOUR(PowerShift)

// Now is the time to change up.
class ShiftUp : public Behaviour {
 public:
  void Frame() override {
    bool isUnderWay = GMS::race ? Race::christmasEnded : CameraRace::isAnimationFinish;
    if (auto* car = PlayerModel(); car && isUnderWay) Show(*this, car->shiftUp);
  }
};
BEHAVIOUR(ShiftUp)

// What the engine is doing, as a line along the revs and in a word.
class RpmDisplay : public Behaviour {
 public:
  void Frame() override {
    auto* car = PlayerModel();
    if (!car) return;
    if (throttleImage) {
      throttleImage->color = ColorOf(*car);
      throttleImage->fillAmount = car->rpm / car->engineMaxRpm;
    }
    if (car->gear <= 1) return;
    blink.Step();
    if (std::string word = WordFor(*car); shiftingText->key != word) shiftingText->SetKey(word);
    shiftingText->color = ColorsAndSprites::amber.Alpha(Clamp01(blink.power));
  }

 private:
  Wired<Image> throttleImage{this, "throttleImage", false};
  Wired<engine::Text> shiftingText{this, "shiftingText"};
  Blink blink{0.25f};

  static engine::Color ColorOf(const Drivetrain& car) {
    if (!car.accelerate) return ColorsAndSprites::dim;
    if (car.rpm >= car.engineMaxRpm) return ColorsAndSprites::red;
    if (car.rpm > car.rpmBestShiftPoint - 250) return ColorsAndSprites::accent;
    return car.rpm < car.engineMaxRpm / 2 ? ColorsAndSprites::muted : ColorsAndSprites::white;
  }

  static const char* WordFor(const Drivetrain& car) {
    if (!car.gearUp) return "Shifting";
    if (car.accelerate && car.rpm >= car.rpmBestShiftPoint && car.gear < car.topGear) return "ShiftUp";
    return car.wheelSpin || car.wheelSpinFront || car.wheelSpinRear ? "WheelSpin" : "";
  }
};
BEHAVIOUR(RpmDisplay)

// How much grip the driven wheels have left.
class SlipDisplay : public Behaviour {
 public:
  void Frame() override {
    auto* car = PlayerModel();
    if (!car || !CameraRace::isAnimationFinish) return;
    enum { kRearWheels, kFrontWheels, kAllWheels };
    int driven = car->driveWheelType;
    if (driven == kAllWheels) {
      front.Show(car->frontSurplusEffort, car->frontTireMaxGrip);
      rear.Show(car->rearSurplusEffort, car->rearTireMaxGrip);
    } else {
      (driven == kFrontWheels ? front : rear).Show(car->surplusEffort, car->tireMaxGrip);
    }
    front.bar->object().SetActive(driven != kRearWheels);
    rear.bar->object().SetActive(driven != kFrontWheels);
  }

 private:
  struct Axle {
    Wired<Image> bar, left;
    void Show(float effort, float grip) {
      float share = grip > 0 ? 1 - Clamp01(effort / grip) : 0;
      left->fillAmount = Lerp(left->fillAmount, share, 36 * Clock::deltaTime);
      bool isSpinning = left->fillAmount == 0;
      bar->color = isSpinning && Clock::frameCount % 2 ? ColorsAndSprites::white : ColorsAndSprites::red;
    }
  };
  Axle front{{this, "frontGrip"}, {this, "frontGripLeft"}}, rear{{this, "rearGrip"}, {this, "rearGripLeft"}};
};
BEHAVIOUR(SlipDisplay)
}  // namespace
}  // namespace game
