#pragma once
#include <array>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/car_screen.h"

namespace game {

// The values of a build that the player chooses, in the order of the builder's pages.
struct Build {
  enum Number {
    kBore,
    kStroke,
    kCylinders,
    kCompression,
    kLaunchRpm,
    kStartTorque,
    kPeakTorque,
    kTorqueRpm,
    kEndTorque,
    kMaxRpm,
    kGear1,
    kGear6 = kGear1 + 5,
    kFinalDrive,
    kEfficiency,
    kHeight,
    kWidth,
    kMass,
    kDrag,
    kDriveType,
    kTireWidth,
    kTireHeight,
    kRim,
    kGrip,
    kNitroPower,
    kNitroPressure,
    kNitroCapacity,
    kCount
  };
};

struct PaidRange {
  float lowest = 20000, highest = 0;
};

// The car builder. Its static fields are the project car's build in use, in the units of the car model: in
// the builder and its test drive the one being tried, elsewhere the installed one. BuildValue has the limits
// and the price of each value.
class CreateCar : public CarScreen {
 public:
  inline static engine::Ref<CreateCar> inst;

  inline static float bore = 103, stroke = 92, compressionRatio = 9.2f, engineInertia = 1.65f, idle = 800;
  inline static int numberCylinders = 4;
  inline static float theoricalVE = 1, VEStart = 0.4f, VEFinish = 0.6f;
  // The torque at idle, at the peak and at the rev limit.
  inline static float startTorque = 90, indicatedTorque = 170, finishTorque = 130;
  inline static float maxTorqueRpm = 4000, engineMaxRpm = 6500, launchRpmLimiter = 6500;
  inline static std::array<float, 8> gearRatio{3.15f, 3.15f, 3.15f, 2.25f, 1.85f, 1.3f, 1, 0.8f};
  inline static float finalDrive = 3.45f, shiftTime = 0.65f, mechanicalEffiency = 0.83f;
  inline static int topGear = 6, driveWheelType = 0;
  inline static float carHeight = 1.2f, carWidth = 1.8f, carMass = 1040, dragCoefficient = 0.38f;
  inline static float tireWidth = 215, tireHeight = 65, magSize = 15, tireGrip = 0;
  inline static float nitroPower = 15, nitroPressure = 1, nitroCapacity = 5;

  // Fixed limits, and the best values that any car reaches. The spec panel scales its bars by them.
  static constexpr float minDrive = 1, maxDrive = 6, maxGear = 6, maxWeight = 2000;
  static constexpr float minGearR = 0.1f, maxGearR = 6, minShift = 0.2f, maxShift = 1;
  static constexpr float minWidth = 1, maxWidth = 2.5f, minHeight = 0.9f, maxHeight = 1.8f;
  static constexpr float minDrag = 0.1f, maxDrag = 0.9f, minMag = 13, maxMag = 24;
  static constexpr float minNitroPower = 15, minNitroPressure = 0.1f, maxNitroPressure = 2;
  static constexpr float minNitroCapacity = 5;
  static constexpr float gameMaxHp = 1800, gameMaxTorque = 900, gameMaxRpm = 12000, gameMinWeight = 800,
                         gameMaxNitroPower = 40, gameMaxGrip = 0.7f, gameMaxME = 0.92f;

  // The limits that the player's career widens.
  inline static float currentMaximumGraphTorque = 400, currentMaximumGraphRpm = 12000, minWeight = 800,
                      maxGrip = 1, maxME = 0.92f, maxNitroPower = 40, maxNitroCapacity = 9;
  static void Multipliers();       // Sets them for the career stage reached.
  static void FitLaunchLimiter();  // Until the career opens it, it stays at the maximum rpm.

  // The range of values paid for so far; changes within it are cheap.
  inline static std::array<PaidRange, Build::kCount> paidRange{};
  inline static bool maxAndLowValuesOnlyOnce = false;  // The range has been seeded from a build.

  inline static std::vector<float> installed;  // by Build::Number, then what the player doesn't choose
  static void ChooseBuild();                   // for the scene that has loaded
  static void DropChanges();                   // goes back to the installed build
  static void SaveChanges();                   // Installs the build.
  static bool LoadCar();                       // Returns whether a build is stored.
  static void SetMaxAndLowValues();            // Widens the range by the build.
  static void SaveMaxAndLowValues();
  static void LoadMaxAndLowValues();
  // Calls `read` while the fields hold the installed build, and then puts the one in use back.
  static void WithInstalledBuild(const std::function<void()>& read);

  enum Section { kEngine, kDyno, kTransmission, kChassis, kWheels, kNitro, kSections };
  inline static std::array<bool, kSections> open{};  // The section whose page is shown.
  inline static bool showTabMenu = false;            // A page is open.
  inline static bool dynoFullScreen = false;

  // --- the screen
  static int ShownSection();  // kSections on the overview
  void OpenPage(int section);
  void OpenDynoFullScreen();
  void CloseDynoFullScreen();
  void NextMode() { Turn(1); }
  void BackMode() { Turn(-1); }
  void XRay();
  void StartTestVexa();
  void DisplayNotes();
  void GoSaveTune();  // Leaves, asking first about unpaid changes.
  void CreateCarBack();
  bool hitBackButton = false;  // The player has asked to leave.

  // --- the build; values by Build::Number
  void Change(int value, float to);      // Sets it, clamped to its limits.
  void Slide(int value, float to);       // Sets it in whole steps.
  void Explain(int value, float asked);  // The mechanic names the limit that it has met.
  void Default(int section);
  void Reset(int section);     // Restores the last paid values.
  void CheckLimitAndCost();    // Prices a change and measures the car again.
  static void DeriveValues();  // Computes what follows from the others, such as the top gear.

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  engine::WiredList<engine::Object> pages{this, "pages"};
  engine::Wired<engine::Object> torqueCurvePanel{this, "TorqueCurvePanel"},
      fullSizeFrame{this, "FullSizeFrame"}, gridCanvas{this, "GridCanvas"};

  void Turn(int by);
  engine::Sequence CheckLimiters();
  bool isChecking = false, alreadyShowedEngineWarning = false;
};

}  // namespace game
