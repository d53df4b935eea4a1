#include "game/car/stock_car_specs.h"

#include "engine/core/behaviour.h"
#include "engine/core/strings.h"
#include "engine/storage/files.h"
#include "game/constants.h"

namespace game {
namespace {
// A row that ends early goes on like the one before it.
void Read(const std::string& row, StockCarSpecs& s) {
  auto cells = engine::Split(row, ';');
  size_t cell = 0;
  auto take = [&]<class T>(T& field) {
    if (++cell < cells.size()) field = engine::Value(cells[cell]).As<T>();
  };
  auto all = [&](auto&... fields) { (take(fields), ...); };
  all(s.name, s.price, s.soldFor, s.driveWheelType, s.finalDrive, s.chassisWidth, s.lift, s.tireWidth,
      s.wheelDiameter, s.tireWidthRatio, s.wheelDiameterRatio, s.rimSize, s.drag, s.launchRpmLimiter,
      s.engineInertia, s.bore, s.stroke, s.numberCylinders, s.compressionRatio, s.indicatedTorque,
      s.maxTorqueRpm, s.engineMaxRpm, s.idle, s.VEStart, s.VEFinish, s.gears, s.mechanicalEffiency,
      s.tireHeight, s.carHeight, s.carMass);
  s.topGear = int(s.gears.size());
}
}  // namespace

const StockCarSpecs* StockCarSpecs::Of(int car) {
  static const auto all = [] {
    auto rows = engine::Files::Rows("Cars/specs.txt");
    rows.resize(kCatalogueCars);
    std::vector<StockCarSpecs> cars(1);
    for (auto& row : rows) {
      auto number = std::to_string(cars.size());
      if (!row.starts_with(number + ";")) throw std::runtime_error("specs.txt has no row for car " + number);
      Read(row, cars.emplace_back(cars.back()));
    }
    return cars;
  }();
  return car >= 1 && car < int(all.size()) ? &all[size_t(car)] : nullptr;
}

}  // namespace game
