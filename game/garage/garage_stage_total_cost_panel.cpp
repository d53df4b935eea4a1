#include "game/garage/garage_stage_total_cost_panel.h"

#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/kit_preview.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(GarageStageTotalCostPanel, ToggleCart)

namespace {
std::string Price(int amount) {
  return amount == 0 ? Tr("Free") : "<sprite=money>" + GMS::CurrencyFormat(amount);
}
}  // namespace

std::vector<CartPanel::Result> GarageStageTotalCostPanel::Results() {
  std::vector<Result> all;
  using Panel = CarPanel;
  auto& isChanging = GarageStage::isChanging;
  auto& tuneCost = SaveTuneRegularCar::tuneCost;
  KitPreview next(GarageStage::inst->currentUpgrade);

  if (Panel::CanDisplayNewPotential())
    all.push_back(
        {Tr("Potential"), "", GMS::ShortText(Panel::lastPotential), GMS::ShortText(next.potential)});
  if (isChanging[CarPart::kEngine])
    all.push_back({Tr("Power"), GMS::powerText,
                   KitPreview::PowerText(KitPreview(GarageStage::upgradeInstalled).car),
                   KitPreview::PowerText(next.car)});
  if (isChanging[CarPart::kEngine] || tuneCost[CarPart::kTransmission] > 1)
    for (int n = 1; n <= next.car.topGear; ++n)
      all.push_back({Tr("Gear" + std::to_string(n)), GMS::speedText,
                     GMS::ShortText(Panel::lastMaxSpeed[n] * GMS::speedConversion),
                     GMS::ShortText(next.car.maxSpeedInGear[n] * GMS::speedConversion)});
  if (tuneCost[CarPart::kNitro] > 1) {
    float ratio = CarNitro::nitroRatio, torque = next.nitroPower * next.car.Torque() / 100.f;
    auto row = [](float value, float factor) { return GMS::ShortText(value * factor, 1); };
    all.push_back({Tr("Torque"), GMS::torqueText, row(Panel::lastNitroPowerBonus, GMS::torqueConversion),
                   row(torque * ratio - torque, GMS::torqueConversion)});
    all.push_back({Tr("Capacity"), GMS::weightText, row(Panel::lastNitroCapacityBonus, GMS::weightConversion),
                   row(next.nitroCapacity - next.nitroCapacity * ratio, GMS::weightConversion)});
  }
  return all;
}

void GarageStageTotalCostPanel::RefreshCost() {
  ShowTotal();
  Show(Costs(), showResults ? Results() : std::vector<Result>());
}

// A kit that is alone in the cart can be had for tokens, too.
void GarageStageTotalCostPanel::ShowTotal() {
  bool isTutorial = TutorialGaragePanel::IsLeading();
  int total = SaveTuneRegularCar::TotalTuneCost();
  tuneCostText->text = Tr("CheckOut") + "  " + Price(total);
  tutorialCostText->text = Tr("CheckOut") + "  " + Tr("Free");
  tuneCostText->object().SetActive(!isTutorial);
  tutorialCostText->object().SetActive(isTutorial);

  int tokens = 0;
  for (int part = 0; part < CarPart::kCount; ++part)
    if (GarageStage::open[part] && GMS::upgradeCost[part] == total) tokens = GMS::upgradeTokenCost[part];
  tokenCostText->text = "<sprite=tokens>" + GMS::CurrencyFormat(tokens);
  tokenCostText->object().SetActive(tokens > 0 && !isTutorial);
}

std::vector<CartPanel::Item> GarageStageTotalCostPanel::Costs() {
  constexpr const char* kNames[] = {"Engine", "Transmission", "Chassis", "Tires", "Nitro"};
  std::vector<Item> all;
  for (int part = 0; part < CarPart::kCount; ++part)
    if (GarageStage::isChanging[part] || SaveTuneRegularCar::tuneCost[part] > 1)
      all.push_back({Tr(kNames[part]), GMS::ColorToHexForRichText(ColorsAndSprites::rewardFontColor[0]) +
                                           Price(GMS::upgradeCost[part])});
  return all;
}

void GarageStageTotalCostPanel::ToggleCart() {
  CartPanel::ToggleCart();
  RefreshCost();
}

void GarageStageTotalCostPanel::Frame() {
  Slide((GarageStage::isChangingAnUpgrade || SaveTuneRegularCar::tuneOnlyTotalCost > 1) &&
        !GMS::openSaveTuneRegularCars);
}

}  // namespace game
