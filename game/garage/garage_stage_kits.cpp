// The garage's kits: what they cost, which ones are browsed, how they are bought and installed.
#include <algorithm>
#include <numeric>

#include "engine/core/log.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/garage/car_panel.h"
#include "game/garage/garage_part_panel.h"
#include "game/garage/garage_stage.h"
#include "game/garage/garage_tab_menu.h"
#include "game/garage/mechanical_model.h"
#include "game/garage/save_tune_regular_car.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/presentation/cameras/camera_target_garage.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_garage_panel.h"

namespace game {

namespace {
float BaseCost(int part) { return GMS::BaseUpgradeCost(GMS::carTier, GMS::baseCost[part]); }
}  // namespace

CarUpgrades& GarageStage::Record() {
  return CarUpgrades::Of(CarUpgrades::Has(GMS::carSelected) ? GMS::carSelected : 0);
}

// ---------------------------------------------------------------- prices and stages

// Returns the price of the stages above the highest one bought; the player owns the others.
int GarageStage::UpgradeCost(int topBoughtStage, int currentStage, float baseCost) {
  int cost = 0;
  for (int stage = topBoughtStage + 1; stage <= currentStage; ++stage)
    cost += GMS::StageMultiplicator(stage, baseCost);
  engine::Log::Info("Total cost = " + std::to_string(cost));
  return cost;
}

void GarageStage::Browse(int part, int by) {
  GameSounds::EntrySound();
  using Tutorial = TutorialGaragePanel;
  if ((by < 0 && Tutorial::IsLeading()) || !Tutorial::Accept(Tutorial::kNextStage)) return;
  currentUpgrade[part] = std::clamp(currentUpgrade[part] + by, 0, GMS::maxCarStage);
  ReSetupCar();
}

int GarageStage::CarStage(const PerPart<int>& installed) {
  return std::reduce(installed.begin(), installed.end()) / GMS::maxCarStage;
}

void GarageStage::StageKitText() {
  upgradeInstalled = Record().upgrade;
  topUpgrade = Record().topUpgrade;
  for (int part = 0; part < CarPart::kCount; ++part) {
    upgradeDif[part] = std::abs(upgradeInstalled[part] - currentUpgrade[part]);
    isChanging[part] = upgradeDif[part] != 0;
    GMS::upgradeCost[part] = UpgradeCost(topUpgrade[part], currentUpgrade[part], BaseCost(part));
    GMS::upgradeTokenCost[part] = GMS::upgradeCost[part] / GMS::tokenRatio;
  }
  isChangingAnUpgrade = std::ranges::count(isChanging, true) > 0;
  carStage = CarStage(upgradeInstalled);
  for (auto& page : pages)
    if (open[page->part]) page->PriceDisplay();
}

bool GarageStage::HasChanges() { return isChangingAnUpgrade || SaveTuneRegularCar::tuneOnlyTotalCost > 1; }

// Counts the stages affordable with the money left after the other parts' kits.
void GarageStage::MaxPurchasableUpgrades() {
  for (int part = 0; part < CarPart::kCount; ++part) {
    int budget = GMS::money - SaveTuneRegularCar::TotalTuneCost() + GMS::upgradeCost[part];
    int count = 0, sum = 0;
    for (int stage = topUpgrade[part] + 1; stage <= GMS::maxCarStage; ++stage) {
      sum += GMS::StageMultiplicator(stage, BaseCost(part));
      if (budget >= sum) ++count;
    }
    upgradesAvailable[part] = count - std::max(0, currentUpgrade[part] - topUpgrade[part]);
    if (auto tabs = GarageTabMenu::inst) tabs->RefreshNotification(part);
  }
}

void GarageStage::ReSetupCar() {
  SetupUpgrades();
  ResetCarPanelSpecs();
  ButtonAndPriceDisplay();
  if (auto model = MechanicalModel::inst) model->ShowHideMechanicalModel();
  if (auto camera = CameraTargetGarage::inst) camera->CamTarget();
}

void GarageStage::SetupUpgrades() {
  auto& car = *CarControleScript::carScript;
  static_cast<UpgradeValues&>(car) = Record().Values();
  car.ResetPotential();
}

// The installed car is measured again, because browsed kits are compared with it.
void GarageStage::ResetCarPanelSpecs() {
  CarControleScript::carScript->RefreshMaxHp();
  CarPanel::RateInstalledKits();
  CarPanel::lastPowerChecked = CarPanel::lastMaxSpeedChecked = CarPanel::lastNitroChecked =
      CarPanel::lastFinalDriveChecked = false;
}

void GarageStage::ButtonAndPriceDisplay() {
  StageKitText();
  SliderTouched();
}

void GarageStage::RefreshLater() {
  if (waitABitOnlyOnce) return;
  waitABitOnlyOnce = true;
  Run(WaitABit());
}

// The car's figures are worked out in its next frame.
engine::Sequence GarageStage::WaitABit() {
  co_await GMS::frameDelay;
  waitABitOnlyOnce = false;
  StageKitText();
  SaveTuneRegularCar::inst->RefreshPrices();
  MaxPurchasableUpgrades();
  if (auto panel = CarPanel::inst) {
    panel->RefreshCarSpecifications();
    panel->UpgradesDisplay();
  }
}

// ---------------------------------------------------------------- buying

void GarageStage::BuyWithMoney() {
  if (TutorialGaragePanel::IsLeading()) return TutorialGaragePanel::Done(TutorialGaragePanel::kPay);
  Buy(GMS::money, GMS::upgradeCost.data());
}

void GarageStage::BuyWithToken() {
  if (!TutorialGaragePanel::IsLeading()) Buy(GMS::token, GMS::upgradeTokenCost.data());
}

// Buys the open part's kit without a dialog, then browses to the next stage.
void GarageStage::Buy(int& wallet, const int* prices) {
  if (GMS::carSelected < 1 || !CarUpgrades::Has(GMS::carSelected)) return;
  for (int part = 0; part < CarPart::kCount; ++part) {
    if (!open[part] || Record().upgrade[part] >= GMS::maxCarStage) continue;
    if (!GMS::Spend(wallet, prices[part], "Kit")) continue;
    Record().upgrade[part] = currentUpgrade[part];
    UpgradeBought(part);
  }
}

void GarageStage::UpgradeBought(int part) {
  GameSounds::BuySound();
  boughtAt = time;
  InstallTopUpgrade(part);
  InstantiateParticles::inst->InstantiateUpgradeBoughtParticles(orText);
  SaveChanges();
  ReSetupCar();
  ShowEffectsAfterInstalls();
  if (currentUpgrade[part] < GMS::maxCarStage) Browse(part, 1);
}

// ---------------------------------------------------------------- installing

void GarageStage::InstallKit(int part) {
  Record().upgrade[part] = currentUpgrade[part];
  InstallTopUpgrade(part);
  if (part == CarPart::kNitro) SaveAndFullNitro();
}

void GarageStage::InstallTopUpgrade(int part) {
  auto& car = Record();
  car.topUpgrade[part] = std::max(car.topUpgrade[part], car.upgrade[part]);
}

void GarageStage::SaveAndFullNitro() {
  auto& car = Record();
  car.nitroX = CarNitro::defaultCapacity + Upgrades::UpgradeNitroCapacity(car.upgrade[CarPart::kNitro]);
  car.SaveNitro();
  if (auto bar = GMSPanel::inst) bar->RefreshMaintenance();
}

void GarageStage::UpgradeInstalled() {
  SaveChanges();
  ReSetupCar();
}

void GarageStage::SaveChanges() { Record().SaveChanges(); }

void GarageStage::ShowEffectsAfterInstalls() {
  Run(PlayExplodePartSound());
  Run(WaitAfterUpgrade());
}

// The target is placed at once, before a purchase browses on to the next stage.
engine::Sequence GarageStage::PlayExplodePartSound() {
  if (auto model = MechanicalModel::inst) model->ParticleTarget();
  co_await GMS::frameDelay;
  GameSounds::ExplodedPartSound();
  int part = ShownPart();
  if (part == CarPart::kCount) co_return;
  engine::Color particlesColor = ColorsAndSprites::stageColors[Record().upgrade[part]];
  if (particlesTarget)
    InstantiateParticles::inst->InstantiateInstallParticles(particlesTarget, particlesColor);
  engine::Log::Info("Play Particles");

  // After the dialog the page is still sliding back in.
  while (open[part] && !IsPageIn()) co_await GMS::frameDelay;
  if (open[part]) pages[part]->ParticlesOnDisplayedProgressBar(particlesColor);
}

}  // namespace game
