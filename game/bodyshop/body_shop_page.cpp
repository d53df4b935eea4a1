#include "game/bodyshop/body_shop_page.h"

#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/bodyshop/look_controls.h"
#include "game/bodyshop/shop_item.h"
#include "game/car/car_controle_script.h"
#include "game/car/player_upgrades.h"
#include "game/car/wheel_script.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/section.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/race/instantiate_spoiler.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_body_shop_panel.h"

namespace game {
BEHAVIOUR(BodyShopPage)
BEHAVIOUR(ItemStats)
BEHAVIOUR(CustomImagePreview)
BEHAVIOUR(WeightDistribution)

namespace {
using Item = ShopItem;
using Shop = BodyShop;
const CarLook& look = BodyShop::shown;
const DecalLook& Decal() { return look.decals[Shop::decals]; }

// Only the project car can change its chassis.
bool IsLocked() { return Shop::section == Shop::kChassis && GMS::carSelected != 0; }

struct Fact {
  CarPanel::Line line;  // on the specification panel
  std::string name;
  float now, before;
  int decimals = 0;
};

// Returns the stats of the displayed item together with those of the installed one.
std::vector<Fact> Facts() {
  const Item& item = Shop::Item();
  auto fact = [&](CarPanel::Line line, const char* key, const std::string& unit, auto of, int decimals) {
    return Fact{line, Tr(key) + GMS::SpecUnitString(" " + unit), float(of(item.Shown())),
                float(of(item.Installed())), decimals};
  };
  auto weight = [&](const char* key, auto of) {
    auto shown = [of](int n) { return of(n) * GMS::weightConversion; };
    return fact(CarPanel::kWeight, key, GMS::weightText, shown, 0);
  };
  auto bonus = [&](CarPanel::Line line, const char* key, int (*of)(int)) -> std::vector<Fact> {
    if (of(item.Shown()) == 0) return {};
    return {fact(line, key, "%", of, 0)};
  };
  switch (Shop::section) {
    case Shop::kColors:
      return bonus(CarPanel::kMoneyBonus, "MoneyBonusMainText", Bonus::CarPaintMoneyBonus);
    case Shop::kLogos: {
      constexpr int (*kOf[])(int) = {Bonus::CompleteXpBonus, Bonus::HoodXpBonus, Bonus::SideXpBonus};
      return bonus(CarPanel::kXpBonus, "XPBonusMainText", kOf[Shop::decals]);
    }
    case Shop::kChassis:
      if (IsLocked()) return {};
      return {fact(CarPanel::kLift, "LiftCoefficient", "", PlayerUpgrades::CarLiftCoefficient, 2)};
    case Shop::kWheels: {
      auto grip = [](int n) { return WheelScript::BaseTireGrip(WheelScript::CorrespondingTire(n)); };
      return {weight("WheelWeight", WheelScript::BaseWheelWeight),
              fact(CarPanel::kGrip, "TireGripCoefficient", Tr("Mu"), grip, 2)};
    }
    default:
      if (item.Shown() == 0) return {};
      return {weight("WeightReference", InstantiateSpoiler::SpoilerBaseWeight),
              fact(CarPanel::kLift, "LiftCoefficient", "", InstantiateSpoiler::SpoilerLiftCoefficient, 2)};
  }
}

template <int kSection>
bool HasStats() {
  return Shop::section == kSection && !Facts().empty();
}

// A row with an animator slides in. It leaves at once, because the rows below it close up.
void ShowRow(engine::Object& row, bool isShown) {
  if (auto animator = row.Get<engine::Animator>(); animator && isShown && !row.activeSelf()) animator->Play();
  GMS::SetActiveSafe(row, isShown);
}

// The rows of the page, and when each is shown.
constexpr struct {
  const char* name;
  bool (*isThere)();
} kRows[] = {
    {"decalLayers", [] { return Shop::section == Shop::kLogos; }},
    {"Selection", [] { return !IsLocked(); }},
    {"ChassisLock", IsLocked},
    {"scrollRect", [] { return !IsLocked(); }},

    {"PaintStats", HasStats<Shop::kColors>},
    {"DecalStats", HasStats<Shop::kLogos>},
    {"ChassisStats", HasStats<Shop::kChassis>},
    {"WheelStats", HasStats<Shop::kWheels>},
    {"SpoilerStats", HasStats<Shop::kSpoilers>},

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

    {"PaintPicture", [] { return Shop::section == Shop::kColors && Shop::Item().Shown() < 0; }},
    {"DecalPicture", [] { return Shop::section == Shop::kLogos && Shop::Item().Shown() < 0; }},
};
}  // namespace

void BodyShopPage::Created() {
  for (auto& row : kRows) rows.push_back(engine::FindNear(object(), row.name));
}

void BodyShopPage::Frame() {
  if (std::exchange(isStale, false)) {
    if (std::exchange(section, Shop::section) != section) scrollRect->SetNormalizedPosition({0, 1});
    ActivatePanels();
    ShowOffer();
    if (!IsLocked() && Shop::showTabMenu && Shop::Item().IsNews()) Celebrate();
  }
  if (auto specifications = CarPanel::inst) specifications->BodyshopSpecifications();
}

void BodyShopPage::DeselectPresets() {
  for (auto& presets : object().GetAllInChildren<ColorPickerPresets>())
    if (presets->object().GetInParents<Section>()->object().activeSelf()) presets->DisableSelectionImage();
}

void BodyShopPage::ActivatePanels() {
  for (size_t i = 0; i < rows.size(); ++i) ShowRow(*rows[i], kRows[i].isThere());
  for (size_t i = 0; i < layers.size(); ++i)
    for (auto& part : layers[i]->object().GetAll<engine::Graphic>())
      part->color = ColorsAndSprites::selectionColors[int(i) == Shop::decals];
  constexpr const char* kPositionTitles[][2] = {
      {"LeftRight", "BackFront"}, {"LeftRight", "UpDown"}, {"BackFront", "DownUp"}};
  decalXTitle->text = Tr(kPositionTitles[Shop::decals][0]);
  decalYTitle->text = Tr(kPositionTitles[Shop::decals][1]);
}

void BodyShopPage::ShowOffer() {
  const Item& item = Shop::Item();
  int n = item.Shown();
  bool isChassis = Shop::section == Shop::kChassis && !IsLocked();
  titleText->text = n > 0                            ? "# " + std::to_string(n)
                    : n < 0                          ? Tr("CustomImageTitleText")
                    : Shop::section == Shop::kColors ? Tr("CustomColorTitleText")
                    : isChassis                      ? "# 0"
                                                     : Tr("None");
  titleText->color = isChassis && !item.IsOwned() ? ColorsAndSprites::red : ColorsAndSprites::white;
  GMS::SetActiveSafe(carNameText->object(), isChassis);
  if (isChassis) carNameText->text = n == 0 ? Tr("OwnBody") : CarUpgrades::Of(n).carName;
  noteText->text = IsLocked() ? "" : item.Note();
  ShowRow(noteText->object(), !noteText->text.empty());

  bool isMet = item.IsAvailable(), isOpen = !IsLocked();
  RequirementColors(isMet);
  if (item.HasRequirement()) requirementText->text = item.Requirement();
  GMS::SetActiveSafe(requirementPanel->object(), isOpen && item.HasRequirement());
  ShowRow(medalCostText->object(), isOpen && item.MedalCost() > 0);
  bool isPresent = TutorialBodyShopPanel::IsLeading();
  medalCostText->text =
      Tr("Unlock") + "  " +
      (isPresent ? Tr("Free") : "<color=silver><sprite=silver>" + std::to_string(Item::silverMedalCost));
  GMS::SetActiveSafe(defaultPanel, isOpen && item.HasDefault());
  GMS::SetActiveSafe(resetPanel, isOpen && !isMet);
  GMS::SetActiveSafe(*resetPanel->Parent(), defaultPanel->activeSelf() || resetPanel->activeSelf());
}

void BodyShopPage::RequirementColors(bool hasCompletedRequirement) {
  requirementPanel->color = ColorsAndSprites::requirementColors[hasCompletedRequirement];
  requirementIcon->sprite = hasCompletedRequirement ? "check" : "lock";
}

// Shrinks the page to its rows, once all of them are filled.
void BodyShopPage::LateFrame() {
  constexpr float kPadding = 16;
  scrollRect->content->object().Get<engine::LayoutGroup>()->Rebuild();
  auto& column = *scrollRect->object().Parent();
  float needed = kPadding, spacing = column.Get<engine::LayoutGroup>()->spacing;
  for (auto* row : column.Children())
    if (row->activeSelf())
      needed += (row == &scrollRect->object() ? *scrollRect->content : *row->rectangle).Size().y + spacing;
  auto& page = *object().rectangle;
  page.sizeDelta.y = std::min(needed - page.Parent()->Size().y, 0.f);
}

// Plays once, when the player first sees an item whose requirement is met.
void BodyShopPage::Celebrate() {
  GameSounds::UnlockRequirementSound();
  InstantiateParticles::inst->InstantiateShiftParticles(titleText->object(),
                                                        ColorsAndSprites::requirementColors[1]);
  InstantiateParticles::inst->InstantiateUpgradeBoughtParticles(requirementPanel->object());
  Shop::Item().Seen();
}

void ItemStats::Frame() {
  auto facts = Facts();
  for (size_t i = 0; i < names.size(); ++i) {
    bool isThere = i < facts.size();
    GMS::SetActiveSafe(*names[i]->object().Parent(), isThere);
    if (!isThere) continue;
    auto& [line, name, now, before, decimals] = facts[i];
    names[i]->text = name;
    values[i]->text = GMS::ShortText(now, decimals);
    changes[i]->text =
        Shop::Item().Shown() == Shop::Item().Installed() ? "" : GMS::SignedText(now, before, decimals);
    changes[i]->color = CarPanel::ChangeColor(line, now, before);
  }
}

void CustomImagePreview::Frame() {
  int item = Shop::Item().Index();
  if (item > Item::kSide) return;
  auto& image = *object().Get<engine::Image>();
  image.texture = PaintJob::OwnPicture(item, Shop::OwnPicturePath(item));
  image.sprite = image.texture ? "" : "image";
  image.color = image.texture ? engine::Color() : ColorsAndSprites::selectionColors[0];
}

// Only the driven axles are compared: more weight on them is better.
void WeightDistribution::Frame() {
  GMS::SetActiveSafe(*installedShares->object().Parent(), !Item::all[Item::kChassis].IsInstalled());
  const auto& model = CarControleScript::carScript;
  if (!model || model->weightOnFrontRatio == 0) return;  // A new body is weighed in its next frame.
  const struct {
    float now, installed;
    bool isDriven;
  } axles[] = {{model->weightOnFrontRatio, Shop::weightOnFrontInstalledRatio, model->driveWheelType != 0},
               {model->weightOnRearRatio, Shop::weightOnRearInstalledRatio, model->driveWheelType != 1}};
  for (size_t i = 0; i < std::size(axles); ++i) {
    float now = engine::RoundHalfEven(axles[i].now), installed = engine::RoundHalfEven(axles[i].installed);
    shares[i]->text = GMS::ShortText(now);
    shares[i]->color = bars[i]->color = axles[i].isDriven
                                            ? CarPanel::CreateCarTextColor(now, installed, false)
                                            : ColorsAndSprites::selectionColors[0];
    bars[i]->fillAmount = axles[i].now / 100 - 0.005f;  // Leaves a gap between the two bars.
  }
  title->text = Tr("WeightDistribution") + GMS::SpecUnitString(" %");
  installedShares->text = GMS::ShortText(axles[1].installed) + "-" + GMS::ShortText(axles[0].installed);
}

}  // namespace game
