#include "game/bodyshop/body_shop_page.h"

#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/bodyshop/shop_item.h"
#include "game/car/car_controle_script.h"
#include "game/car/player_upgrades.h"
#include "game/car/wheel_script.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/instantiate_spoiler.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_body_shop_panel.h"

namespace game {
BEHAVIOUR(BodyShopPage)
BEHAVIOUR(WeightDistribution)

namespace {
using Item = ShopItem;
using Shop = BodyShop;
const CarLook& look = BodyShop::shown;
const DecalLook& Decal() { return look.decals[Shop::decals]; }

// The chassis is the project car's alone.
bool IsLocked() { return Shop::section == Shop::kChassis && GMS::carSelected != 0; }

// Rows of the page and when they are there.
constexpr struct {
  const char* name;
  bool (*isThere)();
} kRows[] = {
    {"decalLayers", [] { return Shop::section == Shop::kLogos; }},
    {"Selection", [] { return !IsLocked(); }},
    {"ChassisLock", IsLocked},
    {"WeightDistribution", [] { return Shop::section == Shop::kChassis && !IsLocked(); }},

    {"PaintColor", [] { return Shop::section == Shop::kColors && look.carPaintLogoNumber == 0; }},
    {"PaintSecondColor",
     [] {
       return Shop::section == Shop::kColors && look.carPaintLogoNumber == 0 && look.canUseSecondaryColor;
     }},
    {"PaintProperties", [] { return Shop::section == Shop::kColors; }},
    {"UseSecondaryColor", [] { return look.carPaintLogoNumber == 0; }},
    {"Metallic", [] { return look.canUseMetallicPaint; }},

    {"DecalColor",
     [] { return Shop::section == Shop::kLogos && Decal().logoNumber != 0 && Decal().canColor; }},
    {"DecalProperties", [] { return Shop::section == Shop::kLogos && Decal().logoNumber != 0; }},
    {"DecalMetallic", [] { return Decal().canUseMetallicPaint; }},

    {"WheelColor", [] { return Shop::section == Shop::kWheels; }},
    {"CaliperColor", [] { return Shop::section == Shop::kWheels; }},
    {"WheelProperties", [] { return Shop::section == Shop::kWheels; }},
    {"WheelMetallic", [] { return look.canUseWheelsMetallicPaint; }},

    {"SpoilerColor",
     [] { return Shop::section == Shop::kSpoilers && look.spoilerNumber != 0 && !look.carToSpoilerPaint; }},
    {"SpoilerProperties", [] { return Shop::section == Shop::kSpoilers && look.spoilerNumber != 0; }},
    {"SpoilerFinish", [] { return !look.carToSpoilerPaint; }},
    {"SpoilerMetallic", [] { return look.canUseSpoilerMetallicPaint; }},

    {"OwnPicture", [] { return Shop::Item().Shown() < 0; }},
};

struct Fact {
  std::string name;
  float now, before;
  int decimals = 0;
  bool isLessBetter = false;
};

// What the item on show brings, beside the one that is installed.
std::vector<Fact> Facts() {
  const Item& item = Shop::Item();
  auto fact = [&](const char* key, const std::string& unit, auto of, int decimals, bool isLessBetter) {
    return Fact{Tr(key) + GMS::SpecUnitString(" " + unit), float(of(item.Shown())),
                float(of(item.Installed())), decimals, isLessBetter};
  };
  auto weight = [&](auto of) {
    auto shown = [of](int n) { return of(n) * GMS::weightConversion; };
    return fact("WeightReference", GMS::weightText, shown, 0, true);
  };
  auto bonus = [&](const char* key, int (*of)(int)) -> std::vector<Fact> {
    if (of(item.Shown()) == 0) return {};
    return {fact(key, "%", of, 0, false)};
  };
  switch (Shop::section) {
    case Shop::kColors:
      return bonus("MoneyBonusMainText", Bonus::CarPaintMoneyBonus);
    case Shop::kLogos: {
      constexpr int (*kOf[])(int) = {Bonus::CompleteXpBonus, Bonus::HoodXpBonus, Bonus::SideXpBonus};
      return bonus("XPBonusMainText", kOf[Shop::decals]);
    }
    case Shop::kChassis:
      if (IsLocked()) return {};
      return {fact("LiftCoefficient", "", PlayerUpgrades::CarLiftCoefficient, 2, true)};
    case Shop::kWheels: {
      auto grip = [](int n) { return WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(n)); };
      return {weight(WheelScript::BaseWheelWeight), fact("TireGripCoefficient", "", grip, 2, false)};
    }
    default:
      if (item.Shown() == 0) return {};
      return {weight(InstantiateSpoiler::SpoilerBaseWeight),
              fact("LiftCoefficient", "", InstantiateSpoiler::SpoilerLiftCoefficient, 2, true)};
  }
}
}  // namespace

void BodyShopPage::Created() {
  for (auto& row : kRows) rows.push_back(engine::FindNear(object(), row.name));
}

void BodyShopPage::Frame() {
  if (std::exchange(section, Shop::section) != section) scrollRect->SetNormalizedPosition({0, 1});
  for (size_t i = 0; i < rows.size(); ++i) GMS::SetActiveSafe(rows[i], kRows[i].isThere());
  for (size_t i = 0; i < layers.size(); ++i)
    layers[i]->color = ColorsAndSprites::selectionColors[int(i) == Shop::decals];
  ShowOffer();
  ShowFacts();
  if (auto specifications = CarPanel::inst) specifications->BodyshopSpecifications();
  if (!IsLocked() && Shop::showTabMenu && Shop::Item().IsNews()) Celebrate();
}

void BodyShopPage::ShowOffer() {
  const Item& item = Shop::Item();
  int n = item.Shown();
  titleText->text = n > 0                        ? "# " + std::to_string(n)
                    : n < 0                      ? Tr("CustomImageTitleText")
                    : Shop::open[Shop::kColors]  ? Tr("CustomColorTitleText")
                    : Shop::open[Shop::kChassis] ? "# 0"
                                                 : Tr("None");
  noteText->text = IsLocked() ? "" : item.Note();
  GMS::SetActiveSafe(noteText->object(), !noteText->text.empty());

  bool isMet = item.IsAvailable(), isOpen = !IsLocked();
  requirementPanel->color = ColorsAndSprites::requirementColors[isMet];
  requirementIcon->sprite = isMet ? "check" : "lock";
  if (item.HasRequirement()) requirementText->text = item.Requirement();
  GMS::SetActiveSafe(requirementPanel->object(), isOpen && item.HasRequirement());
  GMS::SetActiveSafe(medalCostText->object(), isOpen && item.MedalCost() > 0);
  bool isPresent = TutorialBodyShopPanel::IsLeading();
  medalCostText->text = Tr("Unlock") + "  " +
                        (isPresent ? Tr("Free") : std::to_string(Item::kUnlockMedals) + "<sprite=silver>");
  GMS::SetActiveSafe(defaultPanel, isOpen && item.HasDefault());
  GMS::SetActiveSafe(resetPanel, isOpen && !isMet);
}

void BodyShopPage::ShowFacts() {
  auto facts = Facts();
  for (size_t i = 0; i < factNames.size(); ++i) {
    bool isThere = i < facts.size();
    GMS::SetActiveSafe(*factNames[i]->object().Parent(), isThere);
    if (!isThere) continue;
    auto& [name, now, before, decimals, isLessBetter] = facts[i];
    factNames[i]->text = name;
    factValues[i]->text = GMS::ShortText(now, decimals);
    factChanges[i]->text = now == before ? "" : GMS::SignedText(now, before, decimals);
    factChanges[i]->color = ColorsAndSprites::specColors[(now > before) != isLessBetter ? 2 : 3];
  }
}

// It has been earned, and this is the first the player sees of it.
void BodyShopPage::Celebrate() {
  GameSounds::UnlockRequirementSound();
  InstantiateParticles::InstantiateShiftParticles(titleText->object(),
                                                  ColorsAndSprites::requirementColors[1]);
  InstantiateParticles::InstantiateUpgradeBoughtParticles(requirementPanel->object());
  Shop::Item().Seen();
}

// More weight on the driven wheels is better.
void WeightDistribution::Frame() {
  const auto& model = CarControleScript::carScript;
  if (!model) return;
  auto text = [](float front, float rear) { return GMS::ShortText(front) + " / " + GMS::ShortText(rear); };
  float front = model->weightOnFrontRatio, frontBefore = Shop::weightOnFrontInstalledRatio;
  shares->text = text(front, model->weightOnRearRatio);
  bool isSame = Shop::Item().IsInstalled();
  installedShares->text = isSame ? "" : text(frontBefore, Shop::weightOnRearInstalledRatio);
  float gain = GMS::ShortText(front) == GMS::ShortText(frontBefore) || model->driveWheelType == 2 ? 0
               : (front > frontBefore) == (model->driveWheelType == 1)                            ? 1
                                                                                                  : -1;
  shares->color = ColorsAndSprites::specColors[isSame || gain == 0 ? 0 : gain > 0 ? 2 : 3];
  frontShare->fillAmount = front / 100;
}

}  // namespace game
