#include "engine/ui/widgets.h"
#include "game/car/car_controle_script.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/hud/start_cluster.h"
#include "game/race/race.h"
#include "game/race/race_solo.h"
#include "game/state/gms.h"

namespace game {
namespace {
using engine::Vec2;

// The lever of the manual gearbox: odd gears lie up, even ones down, two to a column, neutral between them.
// The finger may grip it anywhere. Released between gears, it returns to the engaged gear; in a test drive it
// stays in neutral.
class ManualShifter : public engine::Behaviour {
 public:
  void Started() override {
    auto& car = CarControleScript::carScript;
    for (size_t i = 0; i < gears.size(); ++i) gears[i]->SetActive(!car || int(i) < car->topGear);
  }

  void Frame() override {
    auto& car = CarControleScript::carScript;
    if (!car) return;
    if (gate->isPressed) {
      if (!isHeld) grip = lever - gate->pointer;
      int before = GearAt(lever);
      lever = Guide(gate->pointer + grip);
      // Who pulls it before the first lamp and holds on must not leave with that lamp.
      if (int gear = GearAt(lever); gear > kNeutralGear && gear != before) Engage(*car, gear);
    } else {
      bool isTestDrive = GMS::drive && !RaceSolo::inst;
      if (isHeld && isTestDrive && GearAt(lever) == kNeutralGear) Engage(*car, kNeutralGear);
      lever = PlaceOf(car->gear);
    }
    isHeld = gate->isPressed;
    // It doesn't stay in a gate whose gear isn't in.
    knob->object().rectangle->anchoredPosition = GearAt(lever) > kNeutralGear ? PlaceOf(car->gear) : lever;
    bool isDue = car->shiftUp || StartCluster::IsLaunchDue(*car);
    knob->color = isDue ? ColorsAndSprites::accent : ColorsAndSprites::white;
  }

 private:
  static constexpr float kColumn = 46, kRow = 72, kNeutral = 26;  // canvas units from the middle
  static constexpr int kNeutralGear = 1;

  engine::Wired<engine::Control> gate{this, "gate"};
  engine::Wired<engine::Image> knob{this, "knob"};
  engine::WiredList<engine::Object> gears{this, "gears"};  // their numbers
  Vec2 lever{0}, grip{0};                                  // from the middle; from the finger to the lever
  bool isHeld = false, isInGate = false;

  static Vec2 PlaceOf(int gear) {  // by index
    if (gear <= kNeutralGear) return Vec2(0);
    return {float((gear - 2) / 2 - 1) * kColumn, gear % 2 ? -kRow : kRow};
  }
  static int GearAt(Vec2 place) {
    if (std::abs(place.y) < 0.8f * kRow) return kNeutralGear;
    return 2 + 2 * int(std::lround(place.x / kColumn) + 1) + (place.y < 0);
  }

  // The lever leaves a gear only through neutral, and then follows the finger into any gate.
  Vec2 Guide(Vec2 wanted) {
    float x = std::clamp(wanted.x, -kColumn, kColumn), y = std::clamp(wanted.y, -kRow, kRow);
    isInGate = (isInGate || GearAt(lever) > kNeutralGear) && std::abs(y) > kNeutral && lever.y * y > 0;
    if (isInGate) return {lever.x, y};
    return {std::abs(y) <= kNeutral ? x : std::round(x / kColumn) * kColumn, y};
  }

  static bool CanShift(const Drivetrain& car) {
    return !GMS::pause && !Race::IsOverFor(car) &&
           (GMS::race ? Race::canShift : CameraRace::isAnimationFinish);
  }

  static void Engage(CarControleScript& car, int gear) {
    if (!CanShift(car) || gear > car.topGear + 1) return;
    for (int before = -1; car.gear != gear && car.gear != before;) {
      before = car.gear;
      if (gear > car.gear)
        car.GearUpButton();
      else
        car.GearDownButton();
    }
  }
};
BEHAVIOUR(ManualShifter)
}  // namespace
}  // namespace game
