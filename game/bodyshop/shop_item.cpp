#include "game/bodyshop/shop_item.h"

#include <algorithm>
#include <cmath>

#include "game/bodyshop/body_shop.h"
#include "game/career/requirement_script.h"
#include "game/records/car_logos.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
using engine::Color;

namespace {

constexpr Color kDark = Color::Hex(0x1D2024),
                kTints[] = {Color(), kDark, Color::Hex(0xD81020), Color::Hex(0x1747CE)};

bool Same(float a, float b) { return ShopItem::Tenths(a) == ShopItem::Tenths(b); }
bool Same(Color a, Color b) {
  engine::Vec4 d(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
  return glm::dot(d, d) < 1e-10f;
}
int FinishChanges(bool isMetallic, bool wasMetallic, float metallic, float hadMetallic, float smooth,
                  float wasSmooth) {
  return (isMetallic != wasMetallic) + (isMetallic && !Same(metallic, hadMetallic)) +
         !Same(smooth, wasSmooth);
}
bool SameFinish(auto... finishes) { return FinishChanges(finishes...) == 0; }

// A picture that can't be read doesn't count as a change.
bool IsMissing(int slot, int number, const std::string& file) {
  return number == PaintJob::kOwnPicture && !PaintJob::OwnPicture(slot, file);
}

bool SameColors(const PaintColors& a, const PaintColors& b) {
  return Same(a.carColor, b.carColor) && a.canUseSecondaryColor == b.canUseSecondaryColor &&
         (!a.canUseSecondaryColor ||
          (Same(a.secondaryColor, b.secondaryColor) && Same(a.secondaryColorPower, b.secondaryColorPower) &&
           Same(a.secondaryColorOpacity, b.secondaryColorOpacity)));
}

bool SamePaint(const CarLook& a, const CarLook& b) {
  int pattern = a.carPaintLogoNumber;
  if (IsMissing(0, pattern, a.carPaintCustomImagePath)) return true;
  return pattern == b.carPaintLogoNumber && (pattern != 0 || SameColors(a, b)) &&
         (pattern != PaintJob::kOwnPicture || a.carPaintCustomImagePath == b.carPaintCustomImagePath) &&
         SameFinish(a.canUseMetallicPaint, b.canUseMetallicPaint, a.metallicValue, b.metallicValue,
                    a.smoothnessValue, b.smoothnessValue) &&
         Same(a.coatSmoothnessValue, b.coatSmoothnessValue);
}

// Counts the settings of a layer that differ from the installed ones.
int BasicCheckForDecal(PaintJob::Layer layer, const CarLook& now, const CarLook& was) {
  const DecalLook &a = now.decals[layer], &b = was.decals[layer];
  if (IsMissing(1 + layer, a.logoNumber, a.customImagePath)) return 0;
  int count = a.logoNumber != b.logoNumber;
  if (a.logoNumber == 0) return count;
  count += a.logoNumber == PaintJob::kOwnPicture ? a.customImagePath != b.customImagePath
                                                 : a.canColor && !Same(a.logoColor, b.logoColor);
  return count + !Same(a.xValue, b.xValue) + !Same(a.yValue, b.yValue) + !Same(a.sValue, b.sValue) +
         FinishChanges(a.canUseMetallicPaint, b.canUseMetallicPaint, a.metallicValue, b.metallicValue,
                       a.smoothnessValue, b.smoothnessValue);
}

bool SameWheels(const CarLook& a, const CarLook& b) { return ShopItem::BasicCheckForWheels(a, b).empty(); }

int BasicCheckForSpoiler(const CarLook& a, const CarLook& b) {
  int count = a.spoilerNumber != b.spoilerNumber;
  if (a.spoilerNumber < 1) return count;
  count += !Same(a.spoilerOffSetZValue, b.spoilerOffSetZValue) +
           !Same(a.spoilerOffSetYValue, b.spoilerOffSetYValue) +
           !Same(a.spoilerScaleValue, b.spoilerScaleValue) + (a.carToSpoilerPaint != b.carToSpoilerPaint);
  if (a.carToSpoilerPaint) return count;
  return count + !Same(a.spoilerColor, b.spoilerColor) +
         FinishChanges(a.canUseSpoilerMetallicPaint, b.canUseSpoilerMetallicPaint, a.spoilerMetallicValue,
                       b.spoilerMetallicValue, a.spoilerSmoothnessValue, b.spoilerSmoothnessValue);
}
bool SameSpoiler(const CarLook& a, const CarLook& b) { return BasicCheckForSpoiler(a, b) == 0; }

template <class Part>
void Copy(CarLook& to, const CarLook& from) {
  static_cast<Part&>(to) = from;
}

template <PaintJob::Layer kLayer>
constexpr ShopItem Decals(const char* name, Owned& owned, Requirements& earned) {
  return {name,
          PaintJob::kOwnPicture,
          GMS::numberOfDecals,
          owned,
          &earned,
          [](CarLook& look) -> int& { return look.decals[kLayer].logoNumber; },
          [](const CarLook& a, const CarLook& b) { return BasicCheckForDecal(kLayer, a, b) == 0; },
          [](CarLook& to, const CarLook& from) { to.decals[kLayer] = from.decals[kLayer]; },
          [](CarLook& look, const CarLook& factory) {
            DecalLook& decal = look.decals[kLayer];
            decal.logoNumber = 0, decal.canColor = true;
            decal.canUseMetallicPaint = factory.decals[kLayer].canUseMetallicPaint;
            decal.metallicValue = factory.decals[kLayer].metallicValue;
          },
          [](const CarLogos& car) { car.SaveDecals(); }};
}

CarLogos& Car() { return CarLogos::Of(GMS::carSelected); }
CarLook& Look() { return BodyShop::shown; }

}  // namespace

constinit const ShopItem ShopItem::all[] = {
    {"CarPaint", PaintJob::kOwnPicture, GMS::numberOfCarPaintDecals, GMS::colorBought,
     &RequirementScript::carPaint, [](CarLook& look) -> int& { return look.carPaintLogoNumber; }, SamePaint,
     Copy<PaintLook>,
     [](CarLook& look, const CarLook& factory) {
       std::string picture = look.carPaintCustomImagePath;
       static_cast<PaintLook&>(look) = factory;
       look.carPaintCustomImagePath = picture;
     },
     [](const CarLogos& car) { car.SaveColors(); }},

    Decals<PaintJob::kComplete>("TopDecal", GMS::completeLogoBought, RequirementScript::complete),
    Decals<PaintJob::kHood>("HoodDecal", GMS::hoodLogoBought, RequirementScript::hood),
    Decals<PaintJob::kSide>("SideDecal", GMS::sideLogoBought, RequirementScript::side),

    {"Chassis", 0, GMS::numberOfChassis, GMS::carBought, nullptr,
     [](CarLook& look) -> int& { return look.chassisNumber; },
     [](const CarLook& a, const CarLook& b) { return a.chassisNumber == b.chassisNumber; },
     [](CarLook& to, const CarLook& from) { to.chassisNumber = from.chassisNumber; },
     [](CarLook& look, const CarLook&) { look.chassisNumber = 0; },
     [](const CarLogos& car) { car.SaveChassis(); }},

    {"Wheels", 1, GMS::numberOfWheels, GMS::wheelsBought, &RequirementScript::wheels,
     [](CarLook& look) -> int& { return look.wheelNumber; }, SameWheels, Copy<WheelLook>, Copy<WheelLook>,
     [](const CarLogos& car) { car.SaveWheels(); }},

    {"Spoiler", 0, GMS::numberOfSpoilers, GMS::spoilerBought, &RequirementScript::spoiler,
     [](CarLook& look) -> int& { return look.spoilerNumber; }, SameSpoiler,
     [](CarLook& to, const CarLook& from) {
       Copy<SpoilerLook>(to, from);
       Copy<SpoilerPosition>(to, from);
     },
     [](CarLook& look, const CarLook&) { look.spoilerNumber = 0; },
     [](const CarLogos& car) {
       car.SaveSpoiler();
       car.SaveSpoilerPosition();
     }},
};

float ShopItem::Tenths(float value) { return float(std::nearbyint(double(value) * 10) / 10); }

std::vector<const char*> ShopItem::BasicCheckForWheels(const CarLook& a, const CarLook& b) {
  const std::pair<bool, const char*> checks[] = {
      {a.wheelNumber == b.wheelNumber, "Wheels number"},
      {Same(a.caliperColor, b.caliperColor), "Wheels caliper"},
      {Same(a.wheelColor, b.wheelColor), "Wheels color"},
      {a.canUseWheelsMetallicPaint == b.canUseWheelsMetallicPaint, "Wheels canUseMetal"},
      {!a.canUseWheelsMetallicPaint || Same(a.wheelMetallicValue, b.wheelMetallicValue), "Wheels metalic"},
      {Same(a.wheelSmoothnessValue, b.wheelSmoothnessValue), "Wheels smoothness"}};
  std::vector<const char*> changes;
  for (auto [isEqual, change] : checks)
    if (!isEqual) changes.push_back(change);
  return changes;
}

std::string ShopItem::Title() const {
  constexpr const char* kTitles[] = {"CarPaint", "FrontToBack", "Hood", "Side", "Body", "Wheels", "Spoiler"};
  bool isDecal = Index() >= kComplete && Index() <= kSide;
  const std::string title = Tr(kTitles[Index()]);
  return isDecal ? Tr("Decals") + GMS::SpecUnitString(" (" + title + ")") : title;
}

int ShopItem::Shown() const { return number(Look()); }
int ShopItem::Installed() const { return number(Car()); }
bool ShopItem::IsInstalled() const { return isSame(Look(), Car()); }

// ---------------------------------------------------------------- unlocking and installing

bool ShopItem::IsOwned() const { return Shown() < 0 || owned[Shown()]; }
bool ShopItem::HasRequirement() const { return !IsOwned() && (!earned || earned->Needs(Shown())); }
bool ShopItem::IsAvailable() const { return !HasRequirement() || (earned && earned->isMet[Shown()]); }
std::string ShopItem::Requirement() const {
  if (!earned) return Tr("OwnCarSwapChassis", {CarUpgrades::Of(Shown()).carName});
  if (earned->text[Shown()].empty()) return Tr(IsAvailable() ? "RequirementMet" : "RequirementLater");
  return earned->Words(Shown());
}
int ShopItem::MedalCost() const { return !IsOwned() && IsAvailable() ? silverMedalCost : 0; }
int ShopItem::TokenCost() const { return IsOwned() && !IsInstalled() ? installTokenCost : 0; }

bool ShopItem::Unlock() const {
  if (IsOwned()) return true;
  if (!GMS::Spend(GMS::silverMedal, silverMedalCost, "Body shop")) return false;
  return owned[Shown()] = true;
}

void ShopItem::Install() const {
  CarLogos& car = Car();
  CarLook look = Look();
  if (look.carPaintLogoNumber != 0) Copy<PaintColors>(look, car);  // A pattern keeps the installed colours.
  if (look.carPaintLogoNumber != PaintJob::kOwnPicture)
    look.carPaintCustomImagePath = car.carPaintCustomImagePath;
  copy(car, look);
  save(car);

  bool isLikeTheCar = look.carToSpoilerPaint && car.carToSpoilerPaint;
  if (this == &all[kPaint] && look.carPaintLogoNumber == 0 && isLikeTheCar) {
    car.spoilerColor = look.spoilerColor;
    car.SaveSpoiler();
  }
  if (this == &all[kChassis]) {  // The spoiler must fit on the new body.
    for (float* place : {&car.spoilerOffSetZValue, &Look().spoilerOffSetZValue})
      *place = std::clamp(*place, BodyShop::spoilerReach.x, BodyShop::spoilerReach.y);
    car.SaveSpoilerPosition();
  }
}

bool ShopItem::IsNews() const {
  int n = Shown();
  if (!earned) return owned[n] && !RequirementScript::chassis.isSeen[n];
  return HasRequirement() && earned->isMet[n] && !earned->isSeen[n];
}

void ShopItem::Seen() const {
  int n = Shown();
  if (!earned) {
    RequirementScript::chassis.isSeen[n] = true;
    RequirementScript::chassis.CheckForNotificationsSeen();
  } else {
    earned->isSeen[n] = true;
    earned->CheckForNotificationsSeen();
  }
}

// ---------------------------------------------------------------- choosing

void ShopItem::Browse(int by) const {
  int count = last - first + 1, &now = number(Look());
  now = first + (now - first + by + count) % count;

  int layer = Index() - kComplete;
  if (layer < 0 || layer >= PaintJob::kLayers) return;
  // A new decal starts centred; the installed one returns to its position.
  DecalLook& decal = Look().decals[layer];
  const DecalLook installed = Car().decals[layer],
                  place = now == installed.logoNumber ? installed : DecalLook{};
  decal.xValue = place.xValue, decal.yValue = place.yValue, decal.sValue = place.sValue;
  bool isColored = layer == PaintJob::kComplete && now >= 3 && now <= 9;
  decal.canColor = !isColored && now != PaintJob::kOwnPicture;
}

// A first decal takes the colour that stands out most from everything below it, white rather than another.
void ShopItem::TintDecals() {
  std::vector<Color> below;
  auto lay = [&](std::vector<Color> colors) { below.insert(below.end(), colors.begin(), colors.end()); };
  auto contrast = [&](Color color) {
    float least = 2;
    for (Color other : below)
      least = std::min(least, glm::distance(engine::Vec3(color.r, color.g, color.b),
                                            engine::Vec3(other.r, other.g, other.b)));
    return color == Color() ? least * 1.3f : least;
  };
  int pattern = Look().carPaintLogoNumber,
      body = GMS::carSelected > 0 ? GMS::carSelected : Look().chassisNumber;
  if (pattern > 0)
    lay(PaintJob::ColorsOf("CarPaint", pattern));
  else if (pattern != PaintJob::kOwnPicture)
    lay({Look().carColor});
  for (int layer = 0; layer < PaintJob::kLayers; ++layer) {
    const DecalLook& installed = Car().decals[layer];
    DecalLook& decal = Look().decals[layer];
    if (layer == PaintJob::kHood && PaintJob::HasStripes(body)) lay({kDark});
    if (installed.logoNumber == 0 && installed.logoColor == Color() && !BodyShop::isDecalColorPicked[layer])
      decal.logoColor = *std::ranges::max_element(kTints, {}, contrast);
    if (layer == PaintJob::kComplete && decal.logoNumber > 0)
      lay(decal.canColor ? std::vector{decal.logoColor} : PaintJob::ColorsOf("Complete", decal.logoNumber));
  }
}

// A spoiler that follows the paint would otherwise keep the dropped colour for later.
static void PaintDropped(Color spoilerColor) {
  BodyShop::isSecondColorPicked = false;
  if (Look().carToSpoilerPaint) Look().spoilerColor = spoilerColor;
}

void ShopItem::Reset() const {
  copy(Look(), Car());
  if (first == PaintJob::kOwnPicture) PaintJob::ForgetOwnPicture(Index());
  if (this == &all[kPaint]) PaintDropped(Car().spoilerColor);
}

void ShopItem::Default() const {
  strip(Look(), CarLook::Factory(GMS::carSelected));
  if (this == &all[kPaint]) PaintDropped(Look().carColor);
}

bool ShopItem::HasDefault() const {
  CarLook factory = CarLook::Factory(GMS::carSelected);
  int plain = number(factory);
  if (Shown() != plain) return Installed() != plain;
  // Here a value counts even while its switch is off.
  auto allOn = [](CarLook look) {
    look.canUseSecondaryColor = look.canUseMetallicPaint = look.canUseWheelsMetallicPaint = true;
    return look;
  };
  return !isSame(Look(), factory) || !isSame(allOn(Look()), allOn(factory));
}

std::string ShopItem::Note() const {
  int n = Shown();
  const std::string item = name;
  bool isNone = n == 0 && this != &all[kPaint] && this != &all[kChassis];
  if (!IsAvailable() || (IsOwned() && n != Installed() && !isNone)) return "";
  if (!IsOwned()) return Tr("Purchase" + item);
  if (isNone) return Tr(IsInstalled() ? "No" + item + "Install" : "Remove" + item);
  if (!IsInstalled()) return Tr("Install" + item);
  if (n == PaintJob::kOwnPicture && IsMissing(Index(), n, BodyShop::OwnPicturePath(Index())))
    return Tr("PictureGone");
  return Tr((item.ends_with("Decal") ? "Decal" : item) + "AlreadyInstall");
}

}  // namespace game
