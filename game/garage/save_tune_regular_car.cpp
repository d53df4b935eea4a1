#include "game/garage/save_tune_regular_car.h"

#include <cmath>
#include <numeric>

#include "game/garage/garage_stage_total_cost_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {
BEHAVIOUR(SaveTuneRegularCar, PayNewTuneNow, AcceptPayNow, CancelNewTune, CloseOnlySaveTune)

namespace {
constexpr float kCounts = 1;  // A tune cost above this counts as a change.

// The factors make a change of 0.01, or of 1 rpm for the launch limit, count.
float TuneCost(int part, float before, float now) {
  constexpr float kFactors[CarPart::kCount] = {50, 250000, 500000, 0, 500000};
  if (part == CarPart::kTires) return now != before ? 5000 : 0;
  bool isSame = engine::RoundHalfEven(now * 100) == engine::RoundHalfEven(before * 100);
  return isSame ? 0 : std::abs(now - before) * kFactors[part];
}
}  // namespace

int SaveTuneRegularCar::TotalTuneCost() {
  return std::reduce(GMS::upgradeCost.begin(), GMS::upgradeCost.end());
}

bool SaveTuneRegularCar::IsChange(int part, float value) const {
  return TuneCost(part, startTune[part], value) > kCounts;
}

void SaveTuneRegularCar::Destroyed() {
  inst = nullptr;
  tuneCost = {};
  tuneOnlyTotalCost = 0;
  GMS::upgradeCost.fill(0);
}

void SaveTuneRegularCar::RefreshPrices() {
  if (!startChecking) return;
  auto& garage = *GarageStage::inst;
  for (int part = 0; part < CarPart::kCount; ++part)
    if (GarageStage::canTune[part])
      tuneCost[part] = TuneCost(part, startTune[part], garage.currentTune[part]);
  tuneOnlyTotalCost = int(std::reduce(tuneCost.begin(), tuneCost.end()));
  if (GMS::openSaveTuneRegularCars) {
    int total = TotalTuneCost();
    titleText->text = Tr(total == 0 ? "SaveFreeTune" : "SaveTune");
    mainText->text = Tr(total == 0 ? "SaveFreeTuneMainText" : "SaveTuneMainText");
    acceptButtonText->text = total == 0 ? Tr("InstallText") : "<sprite=money>" + GMS::CurrencyFormat(total);
    cancelText->text = Tr(garage.backPressed ? "Leave" : "Cancel");
    cancelButton->SetEnabled(garage.backPressed);
    ShowChanges();
  }
  if (auto cart = GarageStageTotalCostPanel::inst) cart->RefreshCost();
}

// Lists each part's new stage and the change of its tune value.
void SaveTuneRegularCar::ShowChanges() {
  constexpr float kFrameHeight = 296, kRowHeight = 44;
  float height = kFrameHeight;
  auto& garage = *GarageStage::inst;
  for (int part = 0; part < CarPart::kCount; ++part) {
    int stage = garage.currentUpgrade[part];
    float now = garage.currentTune[part], before = startTune[part];
    std::string text;
    if (tuneCost[part] > kCounts)
      text = part == CarPart::kEngine ? (now > before ? "+" : "") + GMS::GroupedText(now - before)
             : part == CarPart::kTires
                 ? GMS::DriveWheelString(int(before)) + " > " + GMS::DriveWheelString(int(now))
                 : GMS::SignedText(now, before, 2);
    if (!text.empty())
      text = "<size=22><color=muted>" + GaragePartPanel::TuneTitle(part) +
             (part == CarPart::kEngine ? GMS::rpmText : "") + "</color></size>  " + text;
    if (GarageStage::isChanging[part])
      text += (text.empty() ? "" : "   ") + GMS::ColorToHexForRichText(ColorsAndSprites::stageColors[stage]) +
              Tr("Stage") + " " + std::to_string(stage);
    difTexts[part]->text = text;
    difTexts[part]->object().Parent()->SetActive(!text.empty());
    if (!text.empty()) height += kRowHeight;
  }
  auto& panel = *dialog->object().rectangle;
  panel.SetSize({panel.Size().x, height});
}

void SaveTuneRegularCar::PayNewTuneNow() {
  GameSounds::MenuButton();
  auto& garage = *GarageStage::inst;
  if (TutorialGaragePanel::IsLeading()) {
    if (TutorialGaragePanel::number != TutorialGaragePanel::kPay) return;
    TutorialGaragePanel::inst->AcceptButton();
    for (int part = 0; part < CarPart::kCount; ++part)
      if (GarageStage::open[part]) garage.Reset(part);
    return;
  }
  InstantiatePanel::saveTuneRegularCarsPanel.Join(object());
  garage.SliderTouched();
  closeOnlyButton->SetActive(garage.backPressed);
  dialog->Play();
}

void SaveTuneRegularCar::AcceptPayNow() {
  if (!GMS::Spend(GMS::money, TotalTuneCost(), "Tune")) return;
  GameSounds::BuySound();
  NewTunePaid();
  InstantiatePanel::saveTuneRegularCarsPanel.Hide();
  if (GarageStage::inst->backPressed) GarageStage::inst->GarageBack();
}

void SaveTuneRegularCar::NewTunePaid() {
  auto& garage = *GarageStage::inst;
  for (int part = 0; part < CarPart::kCount; ++part) {
    if (GarageStage::isChanging[part]) garage.InstallKit(part);
    if (GarageStage::canTune[part] && tuneCost[part] > kCounts) garage.InstallTune(part);
  }
  GarageStage::SaveTuneChanges();
  garage.UpgradeInstalled();
  if (!garage.backPressed) garage.ShowEffectsAfterInstalls();
  MV2AchievementsAndLeaderboards::AchievementsCarStage();
}

// If the player is leaving, the changes are dropped; otherwise they stay in the cart.
void SaveTuneRegularCar::CancelNewTune() {
  InstantiatePanel::saveTuneRegularCarsPanel.Hide();
  if (GarageStage::inst->backPressed) return GarageStage::inst->GarageBack();
  GameSounds::CancelSound();
}

void SaveTuneRegularCar::CloseOnlySaveTune() {
  InstantiatePanel::saveTuneRegularCarsPanel.Hide();
  GarageStage::inst->backPressed = false;
  GameSounds::CancelSound();
}

}  // namespace game
