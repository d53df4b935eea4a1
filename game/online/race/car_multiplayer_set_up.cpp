#include "game/online/race/car_multiplayer_set_up.h"

#include "engine/core/log.h"
#include "game/builder/create_car.h"
#include "game/car/car_set_up.h"
#include "game/online/race/car_controle_multiplayer_script.h"
#include "game/online/race/car_multiplayer_nitro.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CarMultiplayerSetUp)

void CarMultiplayerSetUp::CheckCarUpgrades() {
  if (CarUpgrades::Has(GMS::carSelected)) {
    upgrade = CarUpgrades::Of(GMS::carSelected).upgrade;
    engineUnlocked = CarUpgrades::Of(GMS::carSelected).unlock[CarPart::kEngine];
  }
  engine::Log::Info("Finished checking cars upgrade");
}

void CarMultiplayerSetUp::SetupCar() {
  auto& car = *object().Get<CarControleMultiplayerScript>();
  int number = GMS::carSelected;
  auto fit = [&](float power, float capacity, float ratio, float launchRpmLimiter) {
    CarMultiplayerNitro::nitroPower = power;
    CarMultiplayerNitro::nitroCapacity = capacity;
    CarNitro::nitroRatio = ratio;
    CarNitro::X = CarUpgrades::Of(number).nitroX;
    if (!engineUnlocked) return;
    car.launchLimiter = true;
    car.launchRpmLimiter = launchRpmLimiter;
  };

  if (number > 0) {
    CheckCarUpgrades();
    static_cast<UpgradeValues&>(car) = Upgrades::Of(upgrade);
    car.engineStage = upgrade[CarPart::kEngine];
  }
  if (number == 0) {
    CarSetUp::Project(car);
    engineUnlocked = GMS::stage > 5;
    fit(CreateCar::nitroPower, CreateCar::nitroCapacity, CreateCar::nitroPressure,
        CreateCar::launchRpmLimiter);
  } else if (CarSetUp::Upgraded(number, car, car)) {
    auto& record = CarUpgrades::Of(number);
    fit(CarNitro::defaultPower + car.NitroPower, CarNitro::defaultCapacity + car.NitroCapacity,
        record.nitroRatio, record.launchRpmLimiter);
  }
  car.curveType = number;
  CarNitro::nitroCapacity = CarMultiplayerNitro::nitroCapacity;
  engine::Log::Info("CarSetupDone ============================ car = " + std::to_string(number));
}

}  // namespace game
