#pragma once
#include "engine/core/behaviour.h"

namespace game {
struct CarUpgrades;

// Is attached to the player's car after its model. It loads the car's record, copies its stages and
// tune values into the model (a lent car has the factory's tune), and keeps its speed record.
class RecordHolder : public engine::Behaviour {
 public:
  static void AddTo(engine::Object& carObject, int car);
  static void Publish(int car);  // Loads its record and sets up its style.

  RecordHolder(int car = 0) : car(car) {}

  void Created() override;
  void Started() override;
  void Frame() override;

 private:
  int car;
  bool wasFaster = false;  // The last frame raised the speed record.

  void SetupLoadedCar(const CarUpgrades& record);
  void SetupUpgrades();
  static void SetUpCarStyle(const CarUpgrades& record);
  void AlreadyBought(const CarUpgrades& record);
  void FollowGarage(CarUpgrades& record);
  void SetupGarageTuneSliders(const CarUpgrades& record);
  engine::Sequence SetupCarUpgrades();
};

}  // namespace game
