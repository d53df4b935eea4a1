#include "engine/ui/widgets.h"
#include "game/career/requirement_script.h"
#include "game/career/rewards.h"
#include "game/hub/car_progress_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/store/dont_have_enough_panel.h"
#include "game/store/in_app.h"
#include "game/tutorial/tutorial_home_panel.h"

// How the hub sells the car on show. Most cars cost money or tokens; some are sold only for tokens, and some
// only for gold medals.
namespace game {
namespace {
void Show(engine::Text& part, bool isShown) { part.object().SetActive(isShown); }

// A price is grey while the wallet can't pay it.
void ShowPrice(engine::Text& text, const Reward& price) {
  text.text = Rewards::SpriteString(price.category) + GMS::CurrencyFormat(price.amount);
  text.color = price.Wallet() < price.amount ? ColorsAndSprites::muted
                                             : ColorsAndSprites::rewardFontColor[price.category];
}
}  // namespace

void PlayerHome::GetIn() {
  int car = carDisplay;
  alreadyBought = GMS::carBought[car];
  int price = GMS::carPrice[car];
  GMS::carTokenPrice = price / GMS::tokenRatio;
  GMS::goldMedalCost = price / GMS::goldMedalRatio;
  ShowPrice(*moneyCarPanel, {Reward::kMoney, price});
  ShowPrice(*tokenCarPanel, {Reward::kTokens, GMS::carTokenPrice});
  ShowPrice(*fortuneCarPanel, {Reward::kGold, GMS::goldMedalCost});

  auto& requirements = RequirementScript::cars;
  bool isMet = requirements.isMet[car];
  if (requirements.Needs(car) && !alreadyBought) {
    if (isMet && !requirements.isSeen[car]) {
      GameSounds::UnlockRequirementSound();
      InstantiateParticles::inst->InstantiateShiftParticles(carNameText->object(),
                                                            ColorsAndSprites::requirementColors[1]);
      InstantiateParticles::inst->InstantiateUpgradeBoughtParticles(carRequirementPanel->object());
    }
    requirements.isSeen[car] = isMet;
    requirements.CheckForNotificationsSeen();
    carRequirementPanel->text = requirements.Words(car);
    carRequirementPanel->icon = isMet ? "check" : "lock";
    carRequirementPanel->object().Get<engine::Image>()->color = ColorsAndSprites::requirementColors[isMet];
  }
  AlreadyBought();
  if (auto progress = CarProgressPanel::inst) progress->CurrentStages();
}

void PlayerHome::AlreadyBought() {
  int car = carDisplay;
  bool isMain = car == GMS::carSelected, needs = RequirementScript::cars.Needs(car);
  bool canBuy = !alreadyBought && RequirementScript::cars.IsOpen(car);
  auto soldFor = CarUpgrades::Of(car).soldFor;
  bool forMedals = soldFor == CarUpgrades::kMedals, forMoney = soldFor == CarUpgrades::kMoney;
  Show(*carRequirementPanel, needs && !alreadyBought);
  Show(*moneyCarPanel, canBuy && forMoney);
  Show(*tokenCarPanel, canBuy && !forMedals);
  Show(*orText, canBuy && forMoney);
  Show(*fortuneCarPanel, canBuy && forMedals);
  Show(*purchaseCarText, canBuy);
  getInCarPanel->SetActive(alreadyBought && !isMain);
  changeCarPanel->SetActive(alreadyBought && !isMain);
  mainCarText->SetActive(isMain);
  projectCarText->SetActive(car == 0);
}

void PlayerHome::BuyWithMoney() { Buy(GMS::money, GMS::carPrice[carDisplay]); }
void PlayerHome::BuyWithToken() { Buy(GMS::token, GMS::carTokenPrice); }
void PlayerHome::BuyWithGoldMedal() { Buy(GMS::goldMedal, GMS::goldMedalCost); }

void PlayerHome::DontHaveEnoughMoney() { DontHaveEnoughPanel::Show(InApp::kMoneyPage); }

void PlayerHome::Buy(int& wallet, int price) {
  if (GMS::carBought[carDisplay] || !GMS::Spend(wallet, price, "Car")) return;
  GMS::carBought[carDisplay] = true;
  BoughtCar();
}

// A new car is the main car at once.
void PlayerHome::BoughtCar() {
  GameSounds::BuySound();
  if (CarUpgrades::Of(carDisplay).soldFor == CarUpgrades::kMedals)
    InstantiateParticles::inst->InstantiateBoughtWithMedalParticles(purchaseCarText->object(), true);
  else
    InstantiateParticles::inst->InstantiateUpgradeBoughtParticles(purchaseCarText->object());
  GMS::firstCarBought = true;
  GMS::carSelected = carDisplay;
  ShowCar();
  GameSounds::StartEngine();  // With the car that stood there before, its sounds have ended.
  ForgetLastValues();
  if (TutorialHomePanel::number >= TutorialHomePanel::kFirstStepsDone) GMS::SaveCarSelected();
  GMS::SaveProgress();
  GMS::SaveCarsBought();
  MV2AchievementsAndLeaderboards::AchievementsFirstCarBought();
  MV2AchievementsAndLeaderboards::AchievementsCarPack();
}

}  // namespace game
