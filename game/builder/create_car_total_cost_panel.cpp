#include "game/builder/create_car_total_cost_panel.h"

#include <algorithm>
#include <utility>

#include "engine/core/log.h"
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
BEHAVIOUR(CreateCarTotalCostPanel, ToggleCart, ToggleAllCost, ToggleResults)

void CreateCarTotalCostPanel::Frame() {
  bool hasContent = SaveTune::totalTuneCost > SaveTune::kCounts;
  Slide(hasContent && !GMS::openSaveTune);
  buyPanel->SetBool("Show", hasContent);
  if (hasContent) RefreshCost();  // The cart keeps its rows while it slides out.
}

void CreateCarTotalCostPanel::RefreshCost() {
  constexpr float kListBelowDyno = 120;
  ShowTotal(Tr("Tune"), true, TutorialTunePanel::IsLeading());
  longestList = CreateCar::open[CreateCar::kDyno] ? kListBelowDyno : kLongestList;
  auto before = std::exchange(results, CheckDifferencePanels());
  Show(Changes(), results);
  if (!std::ranges::equal(before, results, {}, &Result::after, &Result::after))
    engine::Log::Info("Differences have been checked");
}

std::vector<CartPanel::Item> CreateCarTotalCostPanel::Changes() {
  constexpr std::pair<int, const char*> kRows[] = {{CreateCar::kDyno, "Dyno"},
                                                   {CreateCar::kEngine, "Engine"},
                                                   {CreateCar::kTransmission, "Transmission"},
                                                   {CreateCar::kChassis, "Chassis"},
                                                   {CreateCar::kWheels, "Tires"},
                                                   {CreateCar::kNitro, "Nitro"}};
  std::vector<Item> all;
  for (auto [section, key] : kRows)
    if (SaveTune::cost[section] > SaveTune::kCounts) all.push_back({Tr(key), Tr("Free")});
  return all;
}

// Compares the spec panel's snapshot of the last paid build with the current car.
std::vector<CartPanel::Result> CreateCarTotalCostPanel::CheckDifferencePanels() {
  using Panel = CarPanel;
  auto& car = *CarControleScript::carScript;
  std::vector<Result> all;
  auto add = [&](const char* key, const std::string& unit, float factor, int decimals, float before,
                 float after) {
    all.push_back(
        {Tr(key), unit, GMS::ShortText(before * factor, decimals), GMS::ShortText(after * factor, decimals)});
  };
  using engine::RoundHalfEven;

  // Both figures are recalculated after each change; their rows stay visible meanwhile.
  if (GMS::potentialChecked) potential = RoundHalfEven(GMS::potential);
  if (potential && *potential != RoundHalfEven(Panel::lastPotential))
    all.push_back({Tr("Potential"), "", GMS::ShortText(Panel::lastPotential),
                   "<sprite=potential>" + GMS::ShortText(*potential)});
  if (car.maxHpDone)
    power = RoundHalfEven(car.maxHp) != RoundHalfEven(Panel::lastPower) ? KitPreview::PowerText(car) : "";
  if (!power.empty())
    all.push_back({Tr("Power"), GMS::powerText + " @" + GMS::rpmText,
                   GMS::GroupedText(Panel::lastPower * GMS::powerConversion) + " @ " +
                       GMS::GroupedText(Panel::lastPowerRpm),
                   power});

  if (car.tireDiameter != Panel::lastTireDiameter) {
    float wheels = WheelScript::BaseWheelWeight(CarLogos::Of(0).wheelNumber) * 4 * Panel::lastWheelMassRatio;
    add("Weight", GMS::weightText, GMS::weightConversion, 0, RoundHalfEven(wheels + car.spoilerMass),
        car.wheelMass * 4 + car.spoilerMass);
  }
  if (RoundHalfEven(Panel::lastFrontalArea * 100) != RoundHalfEven(car.frontalArea * 100))
    add("FrontalArea", GMS::volumeText, GMS::volumeConversion, 2, Panel::lastFrontalArea, car.frontalArea);
  for (int n = 1; n <= std::max(car.topGear, Panel::lastTopGear); ++n) {
    bool wasThere = n <= Panel::lastTopGear, isThere = n <= car.topGear;
    if (wasThere && isThere && Panel::lastMaxSpeed[n] == car.maxSpeedInGear[n]) continue;
    auto text = [](bool exists, float speed) {
      return exists ? GMS::ShortText(speed * GMS::speedConversion) : Tr("RemovedText");
    };
    all.push_back({Tr("Gear" + std::to_string(n)), GMS::speedText, text(wasThere, Panel::lastMaxSpeed[n]),
                   text(isThere, car.maxSpeedInGear[n])});
  }
  // The new figure reads as on the spec panel: in brackets, and blank at the usual pressure.
  auto addBonus = [&](const char* key, const std::string& unit, float factor, float before, float after) {
    add(key, unit, factor, 1, before, after);
    auto& text = all.back().after;
    text = after == 0 ? "" : (after > 0 ? "(+" : "(") + text + ")";
  };
  if (Panel::lastNitroPowerBonus != car.torqueIncreaseFromNitroBonus)
    addBonus("Torque", GMS::torqueText, GMS::torqueConversion, Panel::lastNitroPowerBonus,
             car.torqueIncreaseFromNitroBonus);
  if (Panel::lastNitroCapacityBonus != car.capacityIncreaseFromNitro)
    addBonus("Capacity", GMS::weightText, GMS::weightConversion, Panel::lastNitroCapacityBonus,
             car.capacityIncreaseFromNitro);
  return all;
}

}  // namespace game
