#pragma once
#include <array>

#include "engine/core/behaviour.h"

namespace game {

// The car builder; its static fields are the project car's build. Units as in the car model.
class CreateCar : public engine::Behaviour {
 public:
  inline static float bore = 103, stroke = 92, compressionRatio = 9.2f, engineInertia = 1.65f, idle = 800;
  inline static int numberCylinders = 4;
  inline static float theoricalVE = 1, VEStart = 0.4f, VEFinish = 0.6f;
  inline static float startTorque = 90, indicatedTorque = 170,
                      finishTorque = 130;  // at idle, peak, rev limit
  inline static float maxTorqueRpm = 4000, engineMaxRpm = 6500, launchRpmLimiter = 6500;
  inline static std::array<float, 8> gearRatio{3.15f, 3.15f, 3.15f, 2.25f, 1.85f, 1.3f, 1, 0.8f};
  inline static float finalDrive = 3.45f, shiftTime = 0.65f, mechanicalEffiency = 0.83f;
  inline static int topGear = 6, driveWheelType = 0;
  inline static float carHeight = 1.2f, carWidth = 1.8f, carMass = 1040, dragCoefficient = 0.38f;
  inline static float tireWidth = 215, tireHeight = 65, magSize = 15, tireGrip = 0;
  inline static float nitroPower = 15, nitroPressure = 1, nitroCapacity = 5;

  // The widest limits of these values, and the best that any car reaches: bars are measured by them.
  static constexpr float minDrive = 1, maxDrive = 6, maxGear = 6, maxShift = 1, maxWeight = 2000;
  static constexpr float minWidth = 1, maxWidth = 2.5f, minHeight = 0.9f, maxHeight = 1.8f;
  static constexpr float minDrag = 0.1f, maxDrag = 0.9f, minMag = 13, maxMag = 24;
  static constexpr float minNitroPower = 15, minNitroPressure = 0.1f, maxNitroPressure = 2;
  static constexpr float minNitroCapacity = 5;
  inline static float maxNitroCapacity = 9;
  static constexpr float gameMaxHp = 1800, gameMaxTorque = 900, gameMaxRpm = 12000, gameMinWeight = 800,
                         gameMaxNitroPower = 40, gameMaxGrip = 0.7f, gameMaxME = 0.92f;

  enum Section { kEngine, kDyno, kTransmission, kChassis, kWheels, kNitro, kSections };
  inline static std::array<bool, kSections> open{};  // the section whose page is shown
  inline static bool showTabMenu = false;            // the pages are open

  static void LoadCar() {}
};

}  // namespace game
