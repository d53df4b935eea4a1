#include "game/garage/garage_stage_total_cost_panel.h"

#include <algorithm>

#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/kit_preview.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(GarageStageTotalCostPanel, ToggleCart)

namespace {
constexpr float kRow = 36, kFrame = 128;
constexpr int kMostRows = 7;  // the others scroll

std::string T(const std::string& key) { return Localizatron::TranslateOrKey(key); }
std::string Price(int amount) { return amount == 0 ? T("Free") : "<sprite=0>" + GMS::CurrencyFormat(amount); }

struct Result {
  std::string title, unit, before, after;
};

std::vector<Result> Results() {
  std::vector<Result> all;
  using Panel = CarPanel;
  auto& isChanging = GarageStage::isChanging;
  auto& tuneCost = SaveTuneRegularCar::tuneCost;
  KitPreview next(GarageStage::inst->currentUpgrade);

  if (Panel::CanDisplayNewPotential())
    all.push_back({T("Potential"), "", GMS::ShortText(Panel::lastPotential), GMS::ShortText(next.potential)});
  if (isChanging[CarPart::kEngine])
    all.push_back({T("Power"), GMS::powerText,
                   KitPreview::PowerText(KitPreview(GarageStage::upgradeInstalled).car),
                   KitPreview::PowerText(next.car)});
  if (isChanging[CarPart::kEngine] || tuneCost[CarPart::kTransmission] > 1)
    for (int n = 1; n <= next.car.topGear; ++n)
      all.push_back({T("Gear" + std::to_string(n)), GMS::speedText,
                     GMS::ShortText(Panel::lastMaxSpeed[n] * GMS::speedConversion),
                     GMS::ShortText(next.car.maxSpeedInGear[n] * GMS::speedConversion)});
  if (tuneCost[CarPart::kNitro] > 1) {
    float ratio = CarNitro::nitroRatio, torque = next.nitroPower * next.car.Torque() / 100.f;
    auto row = [](float value, float factor) { return GMS::ShortText(value * factor, 1); };
    all.push_back({T("Torque"), GMS::torqueText, row(Panel::lastNitroPowerBonus, GMS::torqueConversion),
                   row(torque * ratio - torque, GMS::torqueConversion)});
    all.push_back({T("Capacity"), GMS::weightText, row(Panel::lastNitroCapacityBonus, GMS::weightConversion),
                   row(next.nitroCapacity - next.nitroCapacity * ratio, GMS::weightConversion)});
  }
  return all;
}
}  // namespace

void GarageStageTotalCostPanel::RefreshCost() {
  ShowTotal();
  int rows = ShowCosts() + ShowResults();
  panel->SetSize({panel->Size().x, kFrame + kRow * float(std::min(rows, kMostRows))});
  arrow->SetLocalEuler(GMS::ArrowRotation(showResults));
}

// A kit that is alone in the cart can be had for tokens, too.
void GarageStageTotalCostPanel::ShowTotal() {
  bool isTutorial = TutorialGaragePanel::IsLeading();
  int total = SaveTuneRegularCar::TotalTuneCost();
  tuneCostText->text = T("CheckOut") + "  " + Price(total);
  tutorialCostText->text = T("CheckOut") + "  " + T("Free");
  tuneCostText->object().SetActive(!isTutorial);
  tutorialCostText->object().SetActive(isTutorial);

  int tokens = 0;
  for (int part = 0; part < CarPart::kCount; ++part)
    if (GarageStage::open[part] && GMS::upgradeCost[part] == total) tokens = GMS::upgradeTokenCost[part];
  tokenCostText->text = "<sprite=1>" + GMS::CurrencyFormat(tokens);
  tokenCostText->object().SetActive(tokens > 0 && !isTutorial);
}

int GarageStageTotalCostPanel::ShowCosts() {
  int count = 0;
  for (int part = 0; part < CarPart::kCount; ++part) {
    bool isThere = GarageStage::isChanging[part] || SaveTuneRegularCar::tuneCost[part] > 1;
    costs[part]->object().Parent()->SetActive(isThere);
    costs[part]->text = Price(GMS::upgradeCost[part]);
    count += isThere;
  }
  allCostTitle->text = T("CartTitleText") + " (" + std::to_string(count) + ")";
  return count;
}

int GarageStageTotalCostPanel::ShowResults() {
  auto results = showResults ? Results() : std::vector<Result>();
  for (size_t i = 0; i < resultTitles.size(); ++i) {
    bool isThere = i < results.size();
    resultTitles[i]->object().Parent()->SetActive(isThere);
    if (!isThere) continue;
    resultTitles[i]->text = results[i].title + GMS::SpecUnitString(" " + results[i].unit);
    before[i]->text = results[i].before;
    after[i]->text = results[i].after;
  }
  return int(results.size());
}

void GarageStageTotalCostPanel::ToggleCart() {
  if (auto sounds = GameSounds::inst) sounds->EntrySound();
  showResults = !showResults;
  RefreshCost();
}

void GarageStageTotalCostPanel::Frame() {
  bool hasContent = GarageStage::isChangingAnUpgrade || SaveTuneRegularCar::tuneOnlyTotalCost > 1;
  bool isCovered =
      GMS::cameraCheck || GMS::openSaveTuneRegularCars || GMS::openRefill || GMS::openDontHaveEnough;
  GMS::TranslatePanel(object().rectangle, GMS::leftPanelPosition, GMS::zeroPosition, hasContent && !isCovered,
                      false, GMS::normalPanelSpeed);
}

}  // namespace game
