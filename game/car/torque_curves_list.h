#pragma once
#include "engine/core/curve.h"

namespace game {
class Drivetrain;

// How much of its torque an engine gives over its rev range (rpm / engineMaxRpm): a reference shape for each
// car, fitted to the idle, peak and limit speeds of the model that drives on it.
struct TorqueCurvesList {
  inline static bool curveDone = false;                  // a curve was prepared since the last reset
  inline static engine::Curve veCurve, computerVECurve;  // of the player's car and of its opponent
  inline static engine::Curve upgradeCurve;              // garage: with the engine stage being browsed
  inline static engine::Curve projectCarStockCurve;      // builder: the build as it was on entering

  // Prepares the curve for car.curveType and hands it to the model.
  static void SelectCurveForCar(Drivetrain& car, bool isOwner = true);

  // The curve of a car number for an engine with these speeds.
  static engine::Curve CatalogueCurve(int car, float idle, float maxTorqueRpm, float engineMaxRpm);
  // The project car's, from its torque at idle, at the peak and at the rev limit.
  static engine::Curve ProjectCurve(float idle, float maxTorqueRpm, float engineMaxRpm, float startTorque,
                                    float indicatedTorque, float finishTorque);
  // Straightens the segment after the torque peak, which must not be the last key.
  static void SetCurveLinear(engine::Curve& curve);

 private:
  static void CurrentCurve(const Drivetrain& car, bool isOwner);
  static void CurveForUpgradesTest(const Drivetrain& car);
  static void CurrentCurveProjectCar(const Drivetrain& car, bool isOwner);
  static void LastCurveProjectCar(const Drivetrain& car);
};

}  // namespace game
