#pragma once
#include <array>

namespace game {

// The factory specifications of the catalogue cars.
struct StockCarSpecs {
  float engineInertia, bore, stroke;  // mm
  int numberCylinders;
  float compressionRatio;
  float indicatedTorque;  // lb.ft
  float maxTorqueRpm, engineMaxRpm, idle;
  float VEStart, VEFinish;  // efficiency at the ends of the rev range
  int topGear;
  std::array<float, 6> gears;  // forward ones, first gear first
  float mechanicalEffiency;
  float tireHeight;          // percent of the width
  float carHeight, carMass;  // m, kg

  // The same for all of them.
  static constexpr float kReverse = 4.011f, kTheoricalVE = 0.85f, kShiftTime = 0.65f, kTireGrip = 0;

  static const StockCarSpecs* Of(int car);  // none for the project car and unknown numbers
};

}  // namespace game
