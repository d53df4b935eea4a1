#include "game/bodyshop/body_shop_total_cost_panel.h"

#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/bodyshop/save_custom.h"
#include "game/bodyshop/shop_item.h"
#include "game/car/wheel_script.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/race/instantiate_spoiler.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_body_shop_panel.h"

namespace game {
BEHAVIOUR(BodyShopTotalCostPanel, ToggleCart, ToggleAllCost, ToggleResults, ToggleSection)

namespace {

std::string Colored(const SaveCustom::Cost& cost) {
  constexpr auto& colors = ColorsAndSprites::rewardFontColor;
  return GMS::ColorToHexForRichText(colors[cost.medals > 0 ? 6 : 1]) + cost.Text();
}

int Bonuses(const CarLook& look) {
  auto decal = [&](PaintJob::Layer layer) { return look.decals[layer].logoNumber; };
  return Bonus::TotalXPBonus(decal(PaintJob::kComplete), decal(PaintJob::kHood), decal(PaintJob::kSide));
}

// Returns the weight of the wheels and the spoiler, in the player's unit.
float Weight(const CarLook& look) {
  float wheels =
      engine::RoundHalfEven(WheelScript::BaseWheelWeight(look.wheelNumber) * 4 * WheelScript::wheelMassRatio);
  float spoiler = InstantiateSpoiler::SpoilerBaseWeight(look.spoilerNumber) * (look.spoilerScaleValue + 1);
  return (wheels + spoiler) * GMS::weightConversion;
}
}  // namespace

void BodyShopTotalCostPanel::Frame() {
  // The lesson's last button stands in the cart, even if the car has all that was tried on.
  bool hasContent =
      !SaveCustom::TotalCost().IsNothing() || TutorialBodyShopPanel::IsAt(TutorialBodyShopPanel::kPay);
  Slide(hasContent && !GMS::openSaveCustom);
  if (hasContent) RefreshCost();  // An emptied cart keeps its rows while it slides out.
}

void BodyShopTotalCostPanel::RefreshCost() {
  using Kind = ShopItem::Kind;
  const CarLook &look = BodyShop::shown, &had = CarLogos::Of(GMS::carSelected);
  CarLook next = had;  // The look after paying.
  std::vector<Item> items;
  bool isTutorial = TutorialBodyShopPanel::IsLeading(), hasDecals = false, hasMounted = false;
  for (int i = 0; i < ShopItem::kKinds; ++i) {
    auto& item = ShopItem::all[i];
    if (item.TokenCost() + item.MedalCost() == 0) continue;
    item.copy(next, look);
    auto cost = SaveCustom::CostOf(i);
    bool isDecal = i >= Kind::kComplete && i <= Kind::kSide;
    hasDecals |= isDecal, hasMounted |= i >= Kind::kWheels;
    bool isGift = isTutorial && (i == Kind::kPaint || i == Kind::kComplete || i == Kind::kWheels);
    items.push_back({item.Title(), isGift || cost.IsNothing() ? Tr("Free") : Colored(cost)});
  }

  std::vector<Result> results;
  if (hasDecals && Bonuses(next) > 0)
    results.push_back(
        Compare(CarPanel::kXpBonus, "XPBonusMainText", "%", float(Bonuses(had)), float(Bonuses(next))));
  if (hasMounted)
    results.push_back(
        Compare(CarPanel::kWeight, "MountedWeight", GMS::weightText, Weight(had), Weight(next)));
  Show(items, results);
  ShowTotal(SaveCustom::TotalCost().Text(), false, isTutorial);
}

}  // namespace game
