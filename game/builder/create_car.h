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

  enum Section { kEngine, kDyno, kTransmission, kChassis, kWheels, kNitro, kSections };
  inline static std::array<bool, kSections> open{};  // the section whose page is shown
  inline static bool showTabMenu = false;            // the pages are open

  static void LoadCar() {}
};

}  // namespace game
