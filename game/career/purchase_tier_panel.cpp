/*
 * Shows the offer for the tier in GMS::purchaseTier and carries out the purchase. Refreshed builds
 * the texts from that number, and PurchaseTier charges gold medals, tokens and money together,
 * then unlocks, saves, closes the panel and tells the map. The tier must be set before the panel
 * refreshes, as it picks the texts, the colour and the flag to unlock.
 */
#include "game/career/purchase_tier_panel.h"

#include "game/career/main_menu.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/store/dont_have_enough_panel.h"
#include "game/store/in_app.h"

namespace game {
BEHAVIOUR(PurchaseTierPanel, PurchaseTier, ClosePurchaseTier)

void PurchaseTierPanel::Refreshed() {
  std::string tier = "Tier" + std::to_string(GMS::purchaseTier) + "Zone";
  auto& color = ColorsAndSprites::rewardFontColor;
  auto price = [](engine::Color of, const char* sprite, int amount) {
    return GMS::ColorToHexForRichText(of) + sprite + GMS::CurrencyFormat(amount) + "</color>   ";
  };
  // For tier 6 the keys are Tier6ZoneText, Tier6ZoneMainText and Tier6ZoneMainText1 to 3.
  titleText->text = Tr(tier + "Text");
  titleText->color = ColorsAndSprites::stageColors[GMS::purchaseTier];
  mainText->text = Tr(tier + "MainText");
  for (auto* line : {"1", "2", "3"}) mainText->text += "\n" + Tr(tier + "MainText" + line);
  priceText->text = price(color[7], "<sprite=gold>", GMS::tierPurchaseGoldMedalCost) +
                    price(color[1], "<sprite=tokens>", GMS::tierPurchaseTokenCost) +
                    price(color[0], "<sprite=money>", GMS::tierPurchaseMoneyCost);
}

void PurchaseTierPanel::PurchaseTier() {
  struct {
    int& owned;
    int cost;
  } const prices[] = {{GMS::goldMedal, GMS::tierPurchaseGoldMedalCost},
                      {GMS::token, GMS::tierPurchaseTokenCost},
                      {GMS::money, GMS::tierPurchaseMoneyCost}};
  // All three balances are checked before the first is charged, so a shortage of one leaves the
  // others untouched.
  for (auto& price : prices)
    if (price.owned < price.cost) return DontHaveEnoughPanel::Show(InApp::kTokenPage);
  for (auto& price : prices) GMS::Spend(price.owned, price.cost, "Tier");
  (GMS::purchaseTier == 6 ? GMS::hasUnlockTier6 : GMS::hasUnlockTier7) = true;
  // This comes after the charges and the flag, so that the save finds both in place.
  GMS::SaveTierPurchases();
  MyAnalyticsScript::TierPurchased(GMS::purchaseTier);
  TierBought();
  if (auto map = MainMenu::inst) map->JustPurchasedZone(GMS::purchaseTier);
}

void PurchaseTierPanel::ClosePurchaseTier() {
  GameSounds::CancelSound();
  InstantiatePanel::DisablePurchaseTierPanel();
}

void PurchaseTierPanel::TierBought() {
  GameSounds::BuySound();
  InstantiatePanel::DisablePurchaseTierPanel();
}
}  // namespace game
