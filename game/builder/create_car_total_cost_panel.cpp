#include "game/builder/create_car_total_cost_panel.h"

#include "game/builder/save_tune.h"
#include "game/car/car_controle_script.h"
#include "game/car/wheel_script.h"
#include "game/garage/car_panel.h"
#include "game/garage/kit_preview.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(CreateCarTotalCostPanel, ToggleCart)

void CreateCarTotalCostPanel::Frame() {
  bool hasContent = SaveTune::totalTuneCost > SaveTune::kCounts;
  Slide(hasContent && !GMS::openSaveTune);
  if (!hasContent) return;  // it leaves as it was
  auto changes = Changes();
  showResults ? Show(changes, Differences()) : Show({}, {});
  title->text = Tr("CartTitleText") + " (" + std::to_string(changes.size()) + ")";
  GMS::SetActiveSafe(checkOut, !TutorialTunePanel::IsLeading());
  GMS::SetActiveSafe(checkOutButtonForTutorial, TutorialTunePanel::IsLeading());
}

std::vector<CartPanel::Item> CreateCarTotalCostPanel::Changes() {
  constexpr const char* kNames[] = {"Engine", "Dyno", "Transmission", "Chassis", "Wheels", "Nitro"};
  std::vector<Item> all;
  for (int section = 0; section < CreateCar::kSections; ++section)
    if (SaveTune::cost[section] > SaveTune::kCounts) all.push_back({Tr(kNames[section]), Tr("Free")});
  return all;
}

// What the specifications remember of the build that was paid last, against the car as it is.
std::vector<CartPanel::Result> CreateCarTotalCostPanel::Differences() {
  using Panel = CarPanel;
  auto& car = *CarControleScript::carScript;
  std::vector<Result> all;
  auto compare = [&](const std::string& name, const std::string& unit, float before, float after,
                     int decimals = 0) {
    std::string was = GMS::ShortText(before, decimals), is = GMS::ShortText(after, decimals);
    if (was != is) all.push_back({name, unit, was, is});
  };
  if (GMS::potentialChecked) compare(Tr("Potential"), "", Panel::lastPotential, GMS::potential);
  if (car.maxHpDone && engine::RoundHalfEven(car.maxHp) != engine::RoundHalfEven(Panel::lastPower))
    all.push_back({Tr("Power"), GMS::powerText,
                   GMS::GroupedText(Panel::lastPower * GMS::powerConversion) + " @ " +
                       GMS::GroupedText(Panel::lastPowerRpm),
                   KitPreview::PowerText(car)});
  if (car.tireDiameter != Panel::lastTireDiameter)
    compare(Tr("Weight"), GMS::weightText,
            (WheelScript::BaseWheelWeight(CarLogos::Of(0).wheelNumber) * 4 * Panel::lastWheelMassRatio +
             car.spoilerMass) *
                GMS::weightConversion,
            (car.wheelMass * 4 + car.spoilerMass) * GMS::weightConversion);
  compare(Tr("FrontalArea"), GMS::volumeText, Panel::lastFrontalArea * GMS::volumeConversion,
          car.frontalArea * GMS::volumeConversion, 2);
  for (int n = 1; n <= std::max(car.topGear, Panel::lastTopGear); ++n) {
    auto text = [&](int topGear, float speed) {
      return n > topGear ? Tr("RemovedText") : GMS::ShortText(speed * GMS::speedConversion);
    };
    std::string was = text(Panel::lastTopGear, Panel::lastMaxSpeed[n]),
                is = text(car.topGear, car.maxSpeedInGear[n]);
    if (was != is) all.push_back({Tr("Gear" + std::to_string(n)), GMS::speedText, was, is});
  }
  compare(Tr("Torque"), GMS::torqueText, Panel::lastNitroPowerBonus * GMS::torqueConversion,
          car.torqueIncreaseFromNitroBonus * GMS::torqueConversion, 1);
  compare(Tr("Capacity"), GMS::weightText, Panel::lastNitroCapacityBonus * GMS::weightConversion,
          car.capacityIncreaseFromNitro * GMS::weightConversion, 1);
  return all;
}

}  // namespace game
