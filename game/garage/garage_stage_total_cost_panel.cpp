#include "game/garage/garage_stage_total_cost_panel.h"

#include "engine/core/log.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/kit_preview.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(GarageStageTotalCostPanel, ToggleCart, ToggleAllCost, ToggleResults)

namespace {
std::string Price(int amount) {
  return amount == 0 ? Tr("Free") : "<sprite=money>" + GMS::CurrencyFormat(amount);
}
}  // namespace

std::vector<CartPanel::Result> GarageStageTotalCostPanel::Results() {
  std::vector<Result> all;
  auto& isChanging = GarageStage::isChanging;
  auto& tuneCost = SaveTuneRegularCar::tuneCost;
  const auto now = KitPreview::Installed(), next = KitPreview::Browsed();
  using Panel = CarPanel;

  if (Panel::CanDisplayNewPotential()) {
    all.push_back(Compare(Panel::kPotential, "Potential", "", now.potential, next.potential));
    all.back().after.insert(0, "<sprite=potential>");
    engine::Log::Info("refresh potential text on totalCost");
  }
  if (isChanging[CarPart::kEngine]) {
    all.push_back({Tr("Power"), GMS::powerText + " @" + GMS::rpmText, KitPreview::PowerText(now.car),
                   KitPreview::PowerText(next.car),
                   Panel::ChangeColor(Panel::kPower, next.car.maxHp, now.car.maxHp)});
    engine::Log::Info("refresh power text on totalCost");
  }
  if (isChanging[CarPart::kEngine] || tuneCost[CarPart::kTransmission] > 1)
    for (int n = 1; n <= next.car.topGear; ++n)
      all.push_back(Compare(Panel::Line(Panel::kGear1 + n - 1), "Gear" + std::to_string(n), GMS::speedText,
                            now.car.maxSpeedInGear[n] * GMS::speedConversion,
                            next.car.maxSpeedInGear[n] * GMS::speedConversion));
  if (tuneCost[CarPart::kNitro] > 1) {
    auto add = [&](Panel::Line line, const char* key, const std::string& unit, float factor, float before,
                   float after) {
      all.push_back(Compare(line, key, unit, before * factor, after * factor, 1));
      all.back().color = Panel::PressureColor(line, next.nitroRatio, now.nitroRatio);
    };
    add(Panel::kNitroPower, "Torque", GMS::torqueText, GMS::torqueConversion, now.NitroTorqueBonus(),
        next.NitroTorqueBonus());
    add(Panel::kNitroCapacity, "Capacity", GMS::weightText, GMS::weightConversion, now.NitroCapacityBonus(),
        next.NitroCapacityBonus());
  }
  return all;
}

void GarageStageTotalCostPanel::RefreshCost() {
  if (!GarageStage::HasChanges()) return;  // The cart keeps its rows while it slides out.
  int total = SaveTuneRegularCar::TotalTuneCost();
  ShowTotal(Price(total), total == 0, TutorialGaragePanel::IsLeading());
  auto costs = Costs();
  ShowTokenPrice(costs.size() == 1);
  Show(costs, Results());
}

// Tokens buy only the open part's kit, so they are no price for a cart that holds more.
void GarageStageTotalCostPanel::ShowTokenPrice(bool isAlone) {
  int part = GarageStage::ShownPart();
  int tokens = isAlone && part < CarPart::kCount ? GMS::upgradeTokenCost[part] : 0;
  tokenCostText->text =
      "<size=20><color=white>" + Tr("Or") + "</color></size> <sprite=tokens>" + GMS::CurrencyFormat(tokens);
  tokenCostText->object().SetActive(tokens > 0 && !TutorialGaragePanel::IsLeading());
}

std::vector<CartPanel::Item> GarageStageTotalCostPanel::Costs() {
  constexpr const char* kNames[] = {"Engine", "Transmission", "Chassis", "Tires", "Nitro"};
  std::vector<Item> all;
  for (int part = 0; part < CarPart::kCount; ++part)
    if (GarageStage::isChanging[part] || SaveTuneRegularCar::tuneCost[part] > 1) {
      int cost = TutorialGaragePanel::IsLeading() ? 0 : GMS::upgradeCost[part];  // Practice is free.
      all.push_back({Tr(kNames[part]), (cost ? "<color=money>" : "") + Price(cost)});
    }
  return all;
}

void GarageStageTotalCostPanel::Frame() {
  Slide(GarageStage::HasChanges() && !GMS::openSaveTuneRegularCars);
  tokenButton->interactable = !GarageStage::inst->HasJustBought();
}

}  // namespace game
