#pragma once
#include <string>
#include <vector>

namespace game {

// A car as the factory makes and sells it: a row of content/Cars/specs.txt.
struct StockCarSpecs {
  std::string name;
  int price = 0;
  std::string soldFor;  // money, tokens or medals
  int driveWheelType = 0;
  float finalDrive = 0, chassisWidth = 0, lift = 0, tireWidth = 0, wheelDiameter = 0;
  float tireWidthRatio = 1, wheelDiameterRatio = 1;  // front to rear
  int rimSize = 0;
  float drag = 0, launchRpmLimiter = 0;
  float engineInertia = 0, bore = 0, stroke = 0;  // mm
  int numberCylinders = 0;
  float compressionRatio = 0;
  float indicatedTorque = 0;  // lb.ft
  float maxTorqueRpm = 0, engineMaxRpm = 0, idle = 0;
  float VEStart = 0, VEFinish = 0;  // efficiency at the ends of the rev range
  std::vector<float> gears;         // forward ones, first gear first
  float mechanicalEffiency = 0;
  float tireHeight = 0;              // percent of the width
  float carHeight = 0, carMass = 0;  // m, kg
  int topGear = 0;

  // The later cars share a row, so it says nothing about any of them.
  static constexpr int kLastWithOwnRow = 25;

  // The same for all of them.
  static constexpr float kReverse = 4.011f, kTheoricalVE = 0.85f, kShiftTime = 0.65f, kTireGrip = 0;

  static const StockCarSpecs* Of(int car);  // none for the project car and unknown numbers
};

}  // namespace game
