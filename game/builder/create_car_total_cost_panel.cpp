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
  bool hasContent =
      SaveTune::totalTuneCost > SaveTune::kCounts || TutorialTunePanel::IsAt(TutorialTunePanel::kPay);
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
  using engine::RoundHalfEven;

  // Both figures are recalculated after each change; their rows stay visible meanwhile.
  if (GMS::potentialChecked) potential = RoundHalfEven(GMS::potential);
  if (potential && *potential != RoundHalfEven(Panel::lastPotential)) {
    all.push_back(Compare(Panel::kPotential, "Potential", "", Panel::lastPotential, *potential));
    all.back().after.insert(0, "<sprite=potential>");
  }
  if (car.maxHpDone) power = car.maxHp, powerText = KitPreview::PowerText(car);
  if (!powerText.empty() && RoundHalfEven(power) != RoundHalfEven(Panel::lastPower))
    all.push_back({Tr("Power"), GMS::powerText + " @" + GMS::rpmText,
                   GMS::GroupedText(Panel::lastPower * GMS::powerConversion) + " @ " +
                       GMS::GroupedText(Panel::lastPowerRpm),
                   powerText, Panel::ChangeColor(Panel::kPower, power, Panel::lastPower)});

  if (car.tireDiameter != Panel::lastTireDiameter) {
    float wheels = WheelScript::BaseWheelWeight(CarLogos::Of(0).wheelNumber) * 4 * Panel::lastWheelMassRatio;
    all.push_back(Compare(Panel::kWeight, "MountedWeight", GMS::weightText,
                          RoundHalfEven(wheels + car.spoilerMass) * GMS::weightConversion,
                          (car.wheelMass * 4 + car.spoilerMass) * GMS::weightConversion));
  }
  if (RoundHalfEven(Panel::lastFrontalArea * 100) != RoundHalfEven(car.frontalArea * 100))
    all.push_back(Compare(Panel::kFrontalArea, "FrontalArea", GMS::volumeText,
                          Panel::lastFrontalArea * GMS::volumeConversion,
                          car.frontalArea * GMS::volumeConversion, 2));
  for (int n = 1; n <= std::max(car.topGear, Panel::lastTopGear); ++n) {
    bool wasThere = n <= Panel::lastTopGear, isThere = n <= car.topGear;
    float before = wasThere ? Panel::lastMaxSpeed[n] : 0, now = isThere ? car.maxSpeedInGear[n] : 0;
    if (before == now) continue;
    all.push_back(Compare(Panel::Line(Panel::kGear1 + n - 1), "Gear" + std::to_string(n), GMS::speedText,
                          before * GMS::speedConversion, now * GMS::speedConversion));
    if (!wasThere) all.back().before = Tr("RemovedText");
    if (!isThere) all.back().after = Tr("RemovedText");
  }
  // The new figure reads as on the spec panel: in brackets, and blank at the usual pressure.
  auto addBonus = [&](Panel::Line line, const char* key, const std::string& unit, float factor, float before,
                      float after) {
    if (before == after) return;
    auto& row = all.emplace_back(Compare(line, key, unit, before * factor, after * factor, 1));
    row.after = after == 0 ? "" : (after > 0 ? "(+" : "(") + row.after + ")";
    row.color =
        Panel::PressureColor(line, CreateCar::nitroPressure, CreateCar::installed[Build::kNitroPressure]);
  };
  addBonus(Panel::kNitroPower, "Torque", GMS::torqueText, GMS::torqueConversion, Panel::lastNitroPowerBonus,
           car.torqueIncreaseFromNitroBonus);
  addBonus(Panel::kNitroCapacity, "Capacity", GMS::weightText, GMS::weightConversion,
           Panel::lastNitroCapacityBonus, car.capacityIncreaseFromNitro);
  return all;
}

}  // namespace game
