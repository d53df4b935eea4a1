#pragma once
#include <array>
#include <deque>
#include <string>
#include <tuple>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/car/part.h"
#include "game/state/career.h"

namespace game {
class Drivetrain;

// The spec panel, which shows the specifications of the current car and highlights changes. A "last" value is
// a snapshot from before the change; the car model takes it once after its flag was cleared. A "new" value
// is what the panel computes for the change.
class CarPanel : public engine::Behaviour {
 public:
  using PerGear = std::array<float, 7>;  // by forward gear 1..6
  inline static engine::Ref<CarPanel> inst;
  inline static bool showTabMenu = false;  // The panel is open.
  inline static const OfCarInPlay<&CarUpgrades::carTier> carTier;
  static int carStage() { return Career::carStage(); }
  inline static bool carSpecHasRefresh = false;          // The texts are up to date.
  inline static int numberOfTextPlaying = 0;             // The number of changed values.
  static constexpr engine::Vec3 defaultVector{1, 1, 1};  // Their scale at rest.
  inline static engine::Vec3 animationVector{1, 1, 1};   // Their current scale in the pulse.

  inline static bool lastPowerChecked = false, lastPotentialChecked = false, lastTopGearChecked = false,
                     lastMaxSpeedChecked = false, lastFinalDriveChecked = false, lastNitroChecked = false,
                     lastWheelMassRatioChecked = false;
  inline static float lastPower = 0, lastPowerRpm = 0, lastPotential = 0, lastFinalDrive = 0,
                      lastFrontalArea = 0, lastNitroPower = 0, lastNitroPowerBonus = 0,
                      lastNitroCapacityBonus = 0, lastTireDiameter = 0, lastWheelMassRatio = 1;
  inline static int lastTopGear = 6;
  inline static PerGear lastMaxSpeed{};
  static auto LastValues() {  // all of them, to keep them and to put them back
    return std::tie(lastPowerChecked, lastPotentialChecked, lastTopGearChecked, lastMaxSpeedChecked,
                    lastFinalDriveChecked, lastNitroChecked, lastWheelMassRatioChecked, lastPower,
                    lastPowerRpm, lastPotential, lastFinalDrive, lastFrontalArea, lastNitroPower,
                    lastNitroPowerBonus, lastNitroCapacityBonus, lastTireDiameter, lastWheelMassRatio,
                    lastTopGear, lastMaxSpeed);
  }

  static float InstalledPotential();  // In the workshops, GMS::potential is that of what is tried.
  // Takes `lastPotential` of the main car, which needs no run if it is a catalogue car.
  static void RateInstalledKits();

  inline static PerGear newMaxSpeed{};
  inline static float newTorqueGainFromNitroBonus = 0;

  // A line has a title and a value, and optionally a second figure and a bar.
  enum Line {
    kPotential,
    kPower,
    kTorque,
    kMaxRpm,
    kRevLimiter,
    kShiftTime,
    kEfficiency,
    kGear1,
    kGear6 = kGear1 + 5,
    kFinalDrive,
    kWeight,
    kFrontalArea,
    kDrag,
    kLift,
    kWeightDistribution,
    kTireSize,
    kGrip,
    kDriveType,
    kNitroPower,
    kNitroPressure,
    kNitroCapacity,
    kRecord,
    kRecordMile,
    kReaction,
    kAcceleration,
    kTopSpeed,
    kXpBonus,
    kMoneyBonus,
    kDoubleXp,
    kDoubleMedal,
    kDoubleMoney,
    kDoublePoints,
    kLines
  };
  engine::Text& Value(Line line) { return *lines[line].value; }
  engine::Text& Extra(Line line) { return *lines[line].extra; }

  void RefreshCarPotential();
  void RefreshCarSpecifications() { carSpecHasRefresh = false; }
  void Titles();
  void CarSpecifications();
  void CurrentStages(int car);
  void OpenSpecsNotes();

  // These colour and count the changed values, one for each screen that edits a car.
  void UpgradesDisplay();
  void CreateCarUpgradesDisplay();
  void BodyshopUpgradesDisplay();
  void BodyshopSpecifications();
  static bool CanDisplayNewPotential();
  static engine::Color GarageTextColor(int currentStage, int installedStage, bool isDefaultYellow) {
    return CreateCarTextColor(float(currentStage), float(installedStage), isDefaultYellow);
  }
  static engine::Color CreateCarTextColor(float currentValue, float installedValue, bool isDefaultYellow);
  // Tells better from worse, wherever a change of that figure is shown: less weight is a gain.
  static engine::Color ChangeColor(Line line, float value, float before, bool isDefaultYellow = false);
  // The same for what the nitro's pressure adds: a higher one burns stronger and shorter.
  static engine::Color PressureColor(Line line, float pressure, float before, bool isDefaultYellow = false);

  CarPanel();
  void Created() override { inst = this; }
  void Enabled() override;
  void Started() override;
  void Refreshed() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  struct Parts {
    Parts(Behaviour* owner, const std::string& name);
    engine::Wired<engine::Object> line;
    engine::Wired<engine::Text> title, value, extra;
    engine::Wired<engine::Image> bar;
  };
  std::deque<Parts> lines;
  engine::Wired<engine::ScrollView> scrollRect{this, "specScroll"};
  engine::WiredList<engine::Image> stageImages{this, "stageImage"}, stageBckgImages{this, "stageBckgImage"};
  float doubleMVLastTimeRemaining = -1;
  bool animateUp = true;

  void AnimationTextScale();
  void ActiveBonus();
  void ShowBonuses(int money, int xp);
  void ReCalculateForGarage();  // Shows the car with the browsed kits.
  void Show(const Drivetrain& car, float nitroPower, float nitroCapacity);
  void ShowWeightDistribution(const Drivetrain& car);
  void ShowRecords();
  void FillAmount();
  void StageKit(int car);
  void CountNumberOfActiveUpgrade();
};

}  // namespace game
