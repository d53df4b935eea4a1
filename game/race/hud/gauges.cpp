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

// Small gauges that are independent of each other.
namespace game {
namespace {
using engine::Behaviour, engine::Clamp01, engine::Clock, engine::Image, engine::Lerp;

void Show(const Behaviour& badge, bool value) {
  badge.object().Get<engine::Animator>()->SetBool("Show", value);
}

bool IsSpinning(const Drivetrain& car) { return car.wheelSpin || car.wheelSpinFront || car.wheelSpinRear; }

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

// Now is the time to launch.
class LaunchCue : public Behaviour {
 public:
  void Frame() override {
    if (auto* car = PlayerModel()) Show(*this, StartCluster::IsLaunchDue(*car));
  }
};
BEHAVIOUR(LaunchCue)

// Warns that the revs are at the shift point only because the tyres slip. When a gear goes in, that may be so
// for a single frame.
class WheelSpinWarning : public Behaviour {
 public:
  void Frame() override {
    auto* car = PlayerModel();
    if (!car) return;
    bool isSlipping = IsSpinning(*car) && car->rpm >= car->rpmBestShiftPoint && !car->shiftUp;
    Show(*this, isSlipping && wasSlipping);
    wasSlipping = isSlipping;
  }

 private:
  bool wasSlipping = false;
};
BEHAVIOUR(WheelSpinWarning)

// Peaks at the best shift point, and runs out while the gear changes.
class ShiftTimeSlider : public Behaviour {
 public:
  void Frame() override {
    constexpr float kWindow = 1000;  // rpm
    auto* car = PlayerModel();
    if (!car || GMS::manualTransmission) return;
    auto& slider = *object().Get<engine::Slider>();
    if (!car->gearUp) {
      slider.fill->color = ColorsAndSprites::accent;
      slider.maxValue = car->shiftTime;
      timer += Clock::deltaTime / car->shiftTime;
      slider.SetQuietly(Lerp(car->shiftTime, 0.f, timer));
    }
    if (!car->gearUp && slider.value > 0) return;
    timer = 0;
    slider.fill->color = ColorsAndSprites::white;
    slider.maxValue = 1;
    slider.SetQuietly((kWindow - std::abs(car->rpm - car->rpmBestShiftPoint)) / kWindow);
  }

 private:
  float timer = 0;  // of the running shift, 0..1
};
BEHAVIOUR(ShiftTimeSlider)

// Hides the read-out that means nothing with the manual shifter.
class UIGear : public Behaviour {
 public:
  void Refreshed() override { readOut->SetActive(!GMS::manualTransmission); }

 private:
  Wired<engine::Object> readOut{this, "ShiftTimeSlider"};
};
BEHAVIOUR(UIGear)

// Shows the revs as a coloured bar, with a hint such as "shift up" or "wheel spin".
class RpmDisplay : public Behaviour {
 public:
  void Frame() override {
    auto* car = PlayerModel();
    if (!car) return;
    if (throttleImage) {
      throttleImage->color = ColorOf(*car);
      throttleImage->fillAmount = car->rpm / car->engineMaxRpm;
    }
    blink.ShifterEffectGlow();
    bool keepsWord = !car->gearUp && GMS::manualTransmission;
    if (std::string word = WordFor(*car); !keepsWord && shiftingText->key != word) shiftingText->SetKey(word);
    shiftingText->color = ColorsAndSprites::amber.Alpha(Clamp01(blink.glowPower));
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
    if (car.gear <= 1) return "";
    if (!car.gearUp) return "Shifting";
    // The engine can run ahead of the road, so the speed has a say, too.
    if (car.shiftUp && car.rpm >= car.rpmBestShiftPoint && car.gear < car.topGear) return "ShiftUp";
    return IsSpinning(car) ? "WheelSpin" : "";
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
