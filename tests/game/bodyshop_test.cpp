#include <fstream>
#include <functional>

#include "engine/scene/templates.h"
#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/bodyshop/look_controls.h"
#include "game/bodyshop/save_custom.h"
#include "game/bodyshop/shop_item.h"
#include "game/career/requirement_script.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/render_texture_script.h"
#include "game/records/car_logos.h"
#include "game/state/gms.h"
#include "game/state/pref_arrays.h"
#include "game/state/splash.h"
#include "game/store/in_app.h"
#include "platform/permissions.h"
#include "platform/photo_gallery.h"
#include "tests/support/world.h"

namespace game {
namespace {

using engine::Color, engine::Preferences;
using Item = ShopItem;

constexpr const char* kScreen = R"(
    <canvas behaviour="BodyShop SaveCustom">
      <group name="MainSelectionPanel"/><group name="SubMenuPanel"/><group name="BuyMedalSubPanel"/>
      <group name="saveCustomPanel"/><group name="SaveCustomDialog" appear="pop"/>
      <group name="SaveCustomClose"/><group name="SaveCustomWarning"/>
      <text name="SaveCustomAccept"/><text name="SaveCustomCancel"/>
    </canvas>
    <use template="scenes/parts/Popups"/>)";

struct BodyShopTest : WorldTest {
  CarLook& shown = BodyShop::shown;
  CarLogos& car = CarLogos::Of(5);

  void SetUp() override {
    Splash::IsPlayerPrefs = true;
    GMS::carSelected = 5;
    GMS::token = GMS::silverMedal = 20;
    for (auto& item : Item::all) std::fill_n(item.owned.begin(), 6, true);
    shown = car;
  }
  static const Item& Of(int item) { return Item::all[item]; }
  std::vector<int> Changed() const {
    std::vector<int> all;
    for (int i = 0; i < Item::kKinds; ++i)
      if (!Of(i).IsInstalled()) all.push_back(i);
    return all;
  }
};

TEST_F(BodyShopTest, ChangesCountWhenTheyCanBeSeen) {
  auto& hood = car.decals[PaintJob::kHood];
  hood.logoNumber = 3, hood.xValue = 0.5f, hood.sValue = 2;
  car.spoilerNumber = 2;
  car.wheelSmoothnessValue = 0.2f;
  car.canUseSecondaryColor = car.canUseMetallicPaint = false;
  auto& decal = shown.decals[PaintJob::kHood];
  using All = std::vector<int>;
  const struct {
    const char* what;
    std::function<void()> change;
    All changed;
  } cases[] = {
      {"nothing", [] {}, {}},
      {"colour", [&] { shown.carColor.g += 0.01f; }, {Item::kPaint}},
      {"colour, a trace", [&] { shown.carColor.g += 1e-6f; }, {}},
      {"second colour, off", [&] { shown.secondaryColor.g += 0.1f; }, {}},
      {"second colour", [&] { shown.canUseSecondaryColor = true; }, {Item::kPaint}},
      {"metallic, off", [&] { shown.metallicValue = 0.9f; }, {}},
      {"metallic", [&] { shown.canUseMetallicPaint = true; }, {Item::kPaint}},
      {"gloss", [&] { shown.smoothnessValue -= 0.06f; }, {Item::kPaint}},
      {"gloss, a trace", [&] { shown.smoothnessValue -= 0.04f; }, {}},
      {"clear coat", [&] { shown.coatSmoothnessValue = 0; }, {Item::kPaint}},
      {"pattern", [&] { shown.carPaintLogoNumber = 4; }, {Item::kPaint}},
      {"a picture that isn't there", [&] { shown.carPaintLogoNumber = -1, shown.smoothnessValue = 0; }, {}},
      {"decal moved", [&] { decal.xValue = 0.56f; }, {Item::kHood}},
      {"decal brushed", [&] { decal.xValue = 0.54f; }, {}},
      {"a half goes to the even tenth", [&] { shown.wheelSmoothnessValue = 0.25f; }, {}},
      {"decal scaled", [&] { decal.sValue = 1; }, {Item::kHood}},
      {"decal's colour",
       [&] {
         decal.logoColor = {1, 0, 0};
       },
       {Item::kHood}},
      {"decal with colours of its own",
       [&] {
         decal.logoColor = {1, 0, 0}, decal.canColor = false;
       },
       {}},
      {"no decal", [&] { decal.logoNumber = 0; }, {Item::kHood}},
      {"no decal, moved", [&] { shown.decals[PaintJob::kSide].xValue = 1; }, {}},
      {"wheels and calipers", [&] { shown.wheelNumber = 4, shown.caliperColor = {}; }, {Item::kWheels}},
      {"wheels' metallic, off", [&] { shown.wheelMetallicValue = 1; }, {}},
      {"spoiler's colour under the car's paint", [&] { shown.spoilerColor = {}; }, {}},
      {"spoiler's own colour", [&] { shown.carToSpoilerPaint = false; }, {Item::kSpoiler}},
      {"spoiler raised", [&] { shown.spoilerOffSetYValue = 0.1f; }, {Item::kSpoiler}},
      {"no spoiler", [&] { shown.spoilerNumber = 0; }, {Item::kSpoiler}},
  };
  for (auto& c : cases) {
    shown = car;
    c.change();
    EXPECT_EQ(Changed(), c.changed) << c.what;
  }
}

TEST_F(BodyShopTest, WhatIsShownHasItsPrice) {
  GMS::wheelsBought[7] = GMS::wheelsBought[8] = GMS::wheelsBought[9] = false;
  RequirementScript::wheels.isMet[8] = false;
  const struct {
    int wheels;
    bool isMet;  // what must be done for them
    int tokens, medals;
    const char* text;
  } cases[] = {{1, false, 0, 0, "<sprite=tokens>0"},
               {3, false, 5, 0, "<sprite=tokens>5"},
               {7, false, 0, 3, "<sprite=silver>3"},
               {8, false, 0, 0, "<sprite=tokens>0"},
               {8, true, 0, 3, "<sprite=silver>3"}};
  for (auto& c : cases) {
    shown.wheelNumber = c.wheels;
    RequirementScript::wheels.isMet[8] = c.isMet;
    auto cost = SaveCustom::TotalCost();
    EXPECT_TRUE(cost.tokens == c.tokens && cost.medals == c.medals) << c.wheels;
    EXPECT_EQ(cost.Text(), c.text) << c.wheels;
    EXPECT_EQ(Of(Item::kWheels).HasRequirement(), c.wheels == 8);
  }
  shown.carColor = {};
  EXPECT_EQ(SaveCustom::TotalCost().Text(), "<sprite=silver>3 + <sprite=tokens>5");

  // A spoiler comes free with another chassis, but it must be unlocked.
  GMS::carSelected = 0;
  shown = CarLogos::Of(0);
  shown.chassisNumber = 1, shown.spoilerNumber = 2;
  EXPECT_EQ(SaveCustom::TotalCost().Text(), "<sprite=tokens>5");
  GMS::spoilerBought[7] = false;
  shown.spoilerNumber = 7;
  EXPECT_EQ(SaveCustom::TotalCost().Text(), "<sprite=silver>3 + <sprite=tokens>5");
  shown.chassisNumber = 9;
  EXPECT_EQ(SaveCustom::TotalCost().Text(), "<sprite=silver>3") << "the car isn't there to take it from";
}

TEST_F(BodyShopTest, TheCheckoutPaysForWhatCanBeHad) {
  Scene(kScreen);
  auto& checkout = *SaveCustom::inst;
  GMS::wheelsBought[7] = GMS::spoilerBought[8] = false;
  RequirementScript::spoiler.isMet[8] = false;
  shown.carColor = {1, 0, 0};
  shown.wheelNumber = 7;
  shown.spoilerNumber = 8;
  const CarLook before = car;
  const struct { int tokens, medals, page; } poor[] = {{4, 3, InApp::kTokenPage}, {5, 2, InApp::kMedalPage}};
  for (auto& p : poor) {
    GMS::token = p.tokens, GMS::silverMedal = p.medals, InApp::inAppPage = 0;
    checkout.OpenSaveCustom();
    checkout.AcceptNewCustom();
    EXPECT_EQ(InApp::inAppPage, p.page);
    EXPECT_TRUE(GMS::openSaveCustom && GMS::openDontHaveEnough);
    EXPECT_TRUE(GMS::token == p.tokens && GMS::silverMedal == p.medals && car == before);
  }
  GMS::token = 5, GMS::silverMedal = 3;
  checkout.AcceptNewCustom();
  EXPECT_FALSE(GMS::openSaveCustom);
  EXPECT_TRUE(RenderTextureScript::takeShot);
  EXPECT_TRUE(GMS::token == 0 && GMS::silverMedal == 0 && GMS::wheelsBought[7]);
  EXPECT_EQ(car.carColor, Color(1, 0, 0));
  EXPECT_EQ(car.wheelNumber, 7);
  EXPECT_EQ(car.spoilerNumber, 0) << "it has to be earned first";
  EXPECT_TRUE(Preferences::GetInt("Car5WheelNumber") == 7 && Preferences::GetInt("Token") == 0);
  EXPECT_TRUE(SaveCustom::TotalCost().IsNothing());
}

// Outside of the checkout medals are enough.
TEST_F(BodyShopTest, WhatIsUnlockedIsInstalledAtOnce) {
  Scene(kScreen);
  GMS::spoilerBought[7] = false;
  BodyShop::inst->OpenSection(BodyShop::kSpoilers);
  shown.spoilerNumber = 7, shown.spoilerOffSetYValue = 0.1f;
  const struct { int medals, left, spoiler; } cases[] = {{2, 2, 0}, {3, 0, 7}};
  for (auto& c : cases) {
    GMS::silverMedal = c.medals;
    BodyShop::inst->BuyMedal();
    EXPECT_EQ(GMS::silverMedal, c.left);
    EXPECT_EQ(car.spoilerNumber, c.spoiler);
    EXPECT_EQ(GMS::openDontHaveEnough, c.spoiler == 0);
    InstantiatePanel::dontHaveEnoughPanel.Hide();
  }
  EXPECT_EQ(car.spoilerOffSetYValue, 0.1f);
  EXPECT_EQ(GMS::token, 20);
  shown.spoilerNumber = 2;
  BodyShop::inst->BuyMedal();
  EXPECT_EQ(car.spoilerNumber, 7) << "an owned item is not installed for free";
}

TEST_F(BodyShopTest, WhatIsOnlyTriedOnDoesNotCountInTheRating) {
  Scene(kScreen);
  BodyShop::inst->OpenSection(BodyShop::kSpoilers);
  for (int wheels : {car.wheelNumber, car.wheelNumber + 1}) {
    GMS::spoilerBought[7] = false;
    shown.spoilerNumber = 7, shown.wheelNumber = wheels;
    GMS::potentialChecked = true;
    BodyShop::inst->BuyMedal();
    EXPECT_EQ(car.spoilerNumber, 7);
    EXPECT_EQ(bool(GMS::potentialChecked), wheels != car.wheelNumber)
        << "it is rated anew unless wheels are tried";
  }
}

TEST_F(BodyShopTest, WhoeverLeavesIsAskedAboutTheChanges) {
  Scene(kScreen);
  auto& shop = *BodyShop::inst;
  auto& checkout = *SaveCustom::inst;
  shown.carColor = {1, 0, 0};
  shop.GoSaveCustom();
  EXPECT_TRUE(GMS::openSaveCustom && shop.hitBackButton);
  checkout.CloseOnlySaveCustom();
  EXPECT_FALSE(GMS::openSaveCustom || shop.hitBackButton);
  EXPECT_EQ(shown.carColor, Color(1, 0, 0)) << "it is still being tried on";
  shop.GoSaveCustom();
  checkout.OpenSaveCustom();
  EXPECT_FALSE(shop.hitBackButton) << "now it is only the checkout";
}

TEST_F(BodyShopTest, NewsAreToldOnce) {
  auto& wheels = RequirementScript::wheels;
  GMS::wheelsBought[6] = GMS::wheelsBought[8] = false;
  wheels.isMet[6] = true, wheels.isMet[8] = false;
  wheels.isSeen[6] = wheels.isSeen[8] = false;
  wheels.CheckForNotificationsSeen();
  const int news = wheels.totalNotificationToDisplay;
  for (int n : {3, 8}) {
    shown.wheelNumber = n;
    EXPECT_FALSE(Of(Item::kWheels).IsNews()) << n;
  }
  shown.wheelNumber = 6;
  EXPECT_TRUE(Of(Item::kWheels).IsNews());
  Of(Item::kWheels).Seen();
  EXPECT_FALSE(Of(Item::kWheels).IsNews());
  EXPECT_EQ(wheels.totalNotificationToDisplay, news - 1);
}

TEST_F(BodyShopTest, APatternLeavesTheColoursBelowIt) {
  const Color before = car.carColor;
  shown.carColor = {1, 0, 0};
  shown.carPaintCustomImagePath = "other.png";
  shown.carPaintLogoNumber = 4;
  Of(Item::kPaint).Install();
  EXPECT_TRUE(car.carPaintLogoNumber == 4 && car.carColor == before);
  EXPECT_EQ(car.carPaintCustomImagePath, "default");
  shown.carPaintLogoNumber = 0;
  EXPECT_EQ(Of(Item::kPaint).TokenCost(), Item::installTokenCost);
  Of(Item::kPaint).Reset();
  EXPECT_EQ(shown, car);
  Of(Item::kPaint).Default();
  EXPECT_TRUE(shown.carPaintLogoNumber == 0 && shown.carColor == CarLook::Factory(5).carColor);
}

TEST_F(BodyShopTest, TheSecondColourGoesWithTheFirstUntilItIsPicked) {
  const Color kWhite(1, 1, 1), kBlue(0, 0, 1);
  ASSERT_NE(shown.secondaryColor, shown.carColor) << "the factory's";
  for (Color color : {kWhite, kBlue}) {
    BodyShop::Paint(color);
    EXPECT_EQ(shown.Body().second, color);
  }
  car.secondaryColor = kWhite;  // from an earlier visit
  Of(Item::kPaint).Reset();
  for (Color color : {kWhite, kBlue}) BodyShop::Paint(color);
  EXPECT_EQ(shown.secondaryColor, kWhite);
  Of(Item::kPaint).Default();
  BodyShop::Paint(kBlue);
  EXPECT_EQ(shown.secondaryColor, kBlue);
}

TEST_F(BodyShopTest, BrowsingGoesRound) {
  const struct {
    int item, first;
  } cases[] = {{Item::kPaint, -1},  {Item::kComplete, -1}, {Item::kHood, -1},  {Item::kSide, -1},
               {Item::kChassis, 0}, {Item::kWheels, 1},    {Item::kSpoiler, 0}};
  for (auto& c : cases) {
    auto& item = Of(c.item);
    item.number(shown) = 25;
    item.Browse(1);
    EXPECT_EQ(item.Shown(), c.first) << c.item;
    item.Browse(-1);
    EXPECT_EQ(item.Shown(), 25) << c.item;
  }
  car.decals[PaintJob::kHood] = {.logoNumber = 3, .xValue = 0.5f, .sValue = 2};
  auto& hood = shown.decals[PaintJob::kHood] = car.decals[PaintJob::kHood];
  Of(Item::kHood).Browse(1);
  EXPECT_TRUE(hood.logoNumber == 4 && hood.xValue == 0 && hood.sValue == 1) << "another one starts centred";
  Of(Item::kHood).Browse(-1);
  EXPECT_TRUE(hood.xValue == 0.5f && hood.sValue == 2) << "the installed one where it is";
  auto& complete = shown.decals[PaintJob::kComplete];
  complete.logoNumber = 2;
  for (bool canColor : {false, false, false, false, false, false, false, true}) {  // 3 to 9 have their own
    Of(Item::kComplete).Browse(1);
    EXPECT_EQ(complete.canColor, canColor) << complete.logoNumber;
  }
}

TEST_F(BodyShopTest, OnlyAFirstDecalIsTintedSoThatItStandsOut) {
  const Color white, black(0, 0, 0), paintedRed(1, 0, 0),
      dark = Color::Hex(0x1D2024), red = Color::Hex(0xD81020), blue = Color::Hex(0x1747CE);
  constexpr int kMuscle = 4, kCompact = 5;  // The first has black stripes.
  const struct {
    int car;
    Color paint;
    int pattern, complete, installed;
    bool isPicked;
    Color expected;
  } cases[] = {{kCompact, white, 0, 0, 0, false, dark},      {kCompact, white, 0, 0, 1, false, white},
               {kCompact, white, 0, 0, 0, true, white},      {kCompact, white, 1, 0, 0, false, blue},
               {kCompact, white, 2, 0, 0, false, white},     {kCompact, black, 0, 0, 0, false, white},
               {kCompact, black, 0, 2, 0, false, blue},      {kCompact, paintedRed, 0, 2, 0, false, blue},
               {kCompact, white, 0, 2, 0, false, red},       {kMuscle, white, 0, 0, 0, false, red},
               {kMuscle, paintedRed, 0, 0, 0, false, white}, {kMuscle, paintedRed, 0, 2, 0, false, blue}};
  for (auto& c : cases) {
    GMS::carSelected = c.car;
    CarLogos& mine = CarLogos::Of(c.car);
    mine.carColor = c.paint, mine.carPaintLogoNumber = c.pattern;
    mine.decals[PaintJob::kHood].logoNumber = c.installed;
    BodyShop::isDecalColorPicked[PaintJob::kHood] = c.isPicked;
    shown = mine;
    shown.decals[PaintJob::kComplete].logoNumber = c.complete;
    for (int by : {-1, 1, 1}) Of(Item::kHood).Browse(by);
    Item::TintDecals();
    EXPECT_EQ(shown.decals[PaintJob::kHood].logoColor, c.expected) << &c - cases;
    Of(Item::kHood).Browse(-1);
    EXPECT_EQ(Of(Item::kHood).TokenCost(), 0);
  }
}

TEST_F(BodyShopTest, ASpoilerFollowsTheNewPaintAndTheNewBody) {
  shown.carColor = shown.spoilerColor = {1, 0, 0};
  shown.spoilerNumber = 8;
  Of(Item::kPaint).Install();
  EXPECT_EQ(car.spoilerColor, Color(1, 0, 0));
  EXPECT_TRUE(Preferences::HasKey("Car5SpoilerColor"));
  EXPECT_EQ(car.spoilerNumber, 0) << "the paint doesn't pay for the spoiler on show";

  GMS::carSelected = 0;
  CarLogos& project = CarLogos::Of(0);
  project.spoilerNumber = 2, project.spoilerOffSetZValue = 0.5f;
  shown = project;
  shown.chassisNumber = 1;
  BodyShop::spoilerReach = {-0.1f, 0.2f};
  Of(Item::kChassis).Install();
  EXPECT_EQ(project.spoilerOffSetZValue, 0.2f);
  EXPECT_TRUE(SaveCustom::TotalCost().IsNothing());
}

TEST_F(BodyShopTest, SceneryOnTheCamerasSideIsHidden) {
  Scene(
      R"(<object behaviour="BodyShopCamCulling"><object name="camTransform"/><use template="Strips/Showroom"/></object>)");
  const struct {
    engine::Vec3 eye;
    std::string hidden;
  } cases[] = {{{3.5f, 3, 0}, ""},     {{4, 1, 0}, "rightSide"}, {{-4, 1, 0}, "leftSide"},
               {{0, 3.01f, 0}, "top"}, {{4, 1, 8}, "frontSide"}, {{4, 1, -5}, "backSide"}};
  for (auto& c : cases) {
    engine::Object::FindByName("camTransform")->SetPosition(c.eye);
    Frame();
    for (std::string piece :
         {"rightSide", "leftSide", "top0", "top1", "frontSide0", "frontSide3", "backSide1"})
      EXPECT_EQ(!engine::Object::FindByName(piece), !c.hidden.empty() && piece.starts_with(c.hidden))
          << piece << " " << &c - cases;
  }
}

TEST_F(BodyShopTest, WhatHadToBeEarnedEarnsMore) {
  const struct {
    int item, paint, complete, hood, side;
  } cases[] = {{1, 0, 0, 0, 0},      {6, 4, 0, 0, 0},  {7, 0, 0, 0, 4},      {10, 4, 4, 4, 4},
               {15, 0, 6, 6, 0},     {16, 8, 8, 0, 0}, {25, 10, 10, 10, 10}, {40, 12, 12, 12, 0},
               {50, 14, 14, 14, 14}, {0, 0, 0, 0, 0},  {-1, 0, 0, 0, 0}};
  for (auto& c : cases) {
    EXPECT_EQ(Bonus::CarPaintMoneyBonus(c.item), c.paint) << c.item;
    EXPECT_EQ(Bonus::CompleteXpBonus(c.item), c.complete) << c.item;
    EXPECT_EQ(Bonus::HoodXpBonus(c.item), c.hood) << c.item;
    EXPECT_EQ(Bonus::SideXpBonus(c.item), c.side) << c.item;
  }
  EXPECT_EQ(Bonus::TotalXPBonus(10, 25, 7), 18);
}

// ---------------------------------------------------------------- controls

TEST_F(BodyShopTest, ColoursArePickedAndKept) {
  engine::Document::Define("scenes/Picker", R"(<scene><canvas>
      <use template="UI/BodyShop/ColorPicker" field="PrimaryColor"/>
      <use template="UI/BodyShop/ColorPicker" field="DecalColor"/></canvas></scene>)");
  engine::Scenes::Load("Picker");
  Frame();
  auto pickers = engine::World::Roots()[0]->GetAllInChildren<ColorPickerControl>();
  auto &paint = *pickers[0], &decals = *pickers[1];
  auto swatches = engine::World::Roots()[0]->GetAllInChildren<ColorPickerPresets>();
  auto preset = [](int i) { return Find<engine::Image>("DecalColorPreset" + std::to_string(i)).color; };

  for (Color color :
       {Color(1, 0, 0), Color(0.2f, 0.9f, 0.4f), Color(0.1f, 0.2f, 0.8f), Color(0.5f, 0.5f, 0.5f)}) {
    Find<engine::Image>("PrimaryColorPreset2").color = color;
    swatches[0]->PresetSelect(2);
    for (auto [now, wanted] :
         {std::pair(shown.carColor.r, color.r), {shown.carColor.g, color.g}, {shown.carColor.b, color.b}})
      EXPECT_NEAR(now, wanted, 1e-5f);
  }
  EXPECT_EQ(shown.spoilerColor, shown.carColor) << "it is painted like the car";
  Frame();
  EXPECT_TRUE(IsShown("presetSelectionImage"));
  shown.carColor = {0.4f, 0, 0};
  Frame();
  EXPECT_FALSE(IsShown("presetSelectionImage")) << "the swatch has another colour";
  paint.PickHue(1 / 3.f);
  EXPECT_NEAR(shown.carColor.g, 0.4f, 1e-5f);
  EXPECT_NEAR(shown.carColor.r, 0, 1e-5f);

  BodyShop::decals = PaintJob::kHood;
  Frame();
  decals.PickHue(0.5f);
  const Color turned = shown.decals[PaintJob::kHood].logoColor;
  EXPECT_GT(turned.g, 2 * turned.r) << "white gets a colour, or the hue wouldn't show";
  EXPECT_FLOAT_EQ(turned.g, turned.b);
  const Color scenes = preset(1);
  swatches[1]->PresetSelect(1);
  decals.PickHue(0.5f);
  swatches[1]->ReplacePresetColor();
  const Color mine = shown.decals[PaintJob::kHood].logoColor;
  EXPECT_EQ(preset(1), mine);
  EXPECT_EQ(PrefArrays::GetColorArray("HoodColorPresetsArray").at(1), mine);
  BodyShop::decals = PaintJob::kSide;
  Frame();
  EXPECT_EQ(preset(1), scenes) << "each part has its own";
  BodyShop::decals = PaintJob::kHood;
  Frame();
  EXPECT_EQ(preset(1), mine);
  swatches[1]->DefaultColorPreset();
  Frame();
  EXPECT_EQ(preset(1), scenes);
  EXPECT_EQ(PrefArrays::GetColorArray("HoodColorPresetsArray").at(1), mine) << "the stored set stays";

  decals.AssignColor(ColorPickerControl::kRed, 1);
  Frame();
  EXPECT_EQ(decals.CurrentColor().r, 1);
  EXPECT_EQ(shown.decals[PaintJob::kHood].logoColor, mine) << "red alone only moves the picker";
}

TEST_F(BodyShopTest, WhatIsSetShowsOnTheCar) {
  engine::Document::Define("scenes/Controls", R"(<scene><canvas>
      <use template="UI/BodyShop/Switch" field="useMetallic" amount="metallic" text=""/>
      <use template="UI/BodyShop/Slider" field="decalX"/>
      <use template="UI/BodyShop/Slider" field="decalScale" maxScaleSlider="5" zero="4"/></canvas></scene>)");
  engine::Scenes::Load("Controls");
  BodyShop::decals = PaintJob::kSide;
  auto& decal = shown.decals[PaintJob::kSide];
  auto& metallic = *engine::World::Roots()[0]->GetInChildren<LookSwitch>();
  auto sliders = engine::World::Roots()[0]->GetAllInChildren<LookSlider>();
  auto set = [&](int slider, float position) {
    Frame();
    sliders[size_t(slider)]->Change(position);
  };

  shown.metallicValue = 0;
  metallic.Change(true);
  EXPECT_EQ(shown.metallicValue, 0.5f);
  shown.metallicValue = 0.2f;
  metallic.Change(false);
  metallic.Change(true);
  EXPECT_EQ(shown.metallicValue, 0.2f) << "the player's own amount";

  set(0, 2);
  EXPECT_FLOAT_EQ(decal.xValue, 0.4f) << "no further, or the decal would have left the car";
  set(1, 3);
  set(0, 2);
  EXPECT_FLOAT_EQ(decal.xValue, 0.8f) << "half as large, it may move twice as far";
  Frame();
  auto scale = sliders[1]->object().GetInChildren<engine::Slider>();
  scale->isPressed = true;
  set(1, 4);
  set(1, 3);
  EXPECT_FLOAT_EQ(decal.xValue, 0.8f) << "trying another size loses nothing";
  scale->isPressed = false;
  set(1, 4);
  EXPECT_FLOAT_EQ(decal.xValue, 0.4f);
}

TEST_F(BodyShopTest, APictureGoesWhereItWasAskedFor) {
  using Media = platform::PhotoGallery::Media;
  struct Phone : platform::PhotoGallery {
    Picked picked;
    void Pick(Picked callback) override { picked = callback; }
  } phone;
  platform::PhotoGallery::Use(&phone);
  Scene(kScreen);
  auto& shop = *BodyShop::inst;
  shop.OpenSection(BodyShop::kLogos);
  shop.SelectDecals(PaintJob::kSide);
  struct Refusing : platform::Permissions {
    bool IsGranted(const std::string&) override { return false; }
  } refusing;
  platform::Permissions::Use(&refusing);
  GMS::permissionToWriteToStorageSetToDontAskAgain = true;
  shop.PickFromGallery();
  EXPECT_TRUE(GMS::openInformation && !phone.picked);
  platform::Permissions::Use(nullptr);  // The player has allowed it in the device's settings.
  shop.PickFromGallery();
  ASSERT_TRUE(phone.picked);
  shop.OpenSection(BodyShop::kColors);

  const std::string file = folder / "side.png";
  auto& side = shown.decals[PaintJob::kSide];
  side.logoNumber = PaintJob::kOwnPicture;
  phone.picked("failed", {{Media::kImage, file}});
  phone.picked("", {{Media::kImage, file}, {Media::kOther, "/video.mp4"}});
  EXPECT_EQ(side.customImagePath, "default");
  phone.picked("", {{Media::kImage, file}});
  EXPECT_EQ(side.customImagePath, file);
  EXPECT_EQ(shown.carPaintCustomImagePath, "default");
  EXPECT_EQ(Of(Item::kSide).TokenCost(), 0) << "the file is missing";

  engine::Files::Write(file, engine::Picture{1, 1, {9, 9, 9, 255}}.EncodePng());
  phone.picked("", {{Media::kImage, file}});
  EXPECT_EQ(Of(Item::kSide).TokenCost(), Item::installTokenCost) << "every pick reads it anew";
  platform::PhotoGallery::Use(nullptr);
}

TEST_F(BodyShopTest, TheDesktopsPicturesAreFoundAndAllCanBeReached) {
  using platform::PhotoGallery;
  setenv("HOME", folder.c_str(), 1);
  for (auto* name : {"XDG_CONFIG_HOME", "XDG_PICTURES_DIR"}) unsetenv(name);
  EXPECT_EQ(PhotoGallery::Folder(), folder / "Pictures");
  engine::Files::Write(folder / ".config/user-dirs.dirs", "# names\nXDG_PICTURES_DIR=\"$HOME/Imágenes\"\n");
  const auto pictures = folder / "Imágenes";
  std::filesystem::create_directories(pictures / "2024");
  for (auto* name : {"notes.txt", ".cache/a.png"}) engine::Files::Write(pictures / name, "x");
  auto newest = std::filesystem::file_time_type::clock::now();
  for (int i = 0; i < 200; ++i) {
    auto file = pictures / ("2024/IMG_" + std::to_string(i) + ".JPG");
    std::ofstream(file) << "x";
    std::filesystem::last_write_time(file, newest - std::chrono::hours(i));
  }
  EXPECT_EQ(PhotoGallery::PicturesIn(PhotoGallery::Folder()).size(), 200u);

  Scene(R"(<canvas><use template="UI/BodyShop/GalleryPanel"/></canvas>)");
  engine::Scenes::isSteady = true;
  std::string chosen;
  PhotoGallery::Get().Pick([&](auto&, auto& results) { chosen = results.at(0).path; });
  Frame();
  Find<engine::ScrollView>("galleryList").SetNormalizedPosition({0, 0});
  Frame();
  auto last = engine::Interface::At({340, 620});
  ASSERT_TRUE(last && last->Get<engine::Button>());
  last->Get<engine::Button>()->clicked.Raise();
  EXPECT_EQ(chosen, pictures / "2024/IMG_199.JPG");
}

TEST_F(BodyShopTest, NobodyWaitsForThumbnailsOnTheWayOut) {
  using Seconds = std::chrono::duration<double>;
  auto now = std::chrono::steady_clock::now;
  setenv("XDG_PICTURES_DIR", folder.c_str(), 1);
  std::string slow = engine::Picture{16, 16, std::vector<unsigned char>(16 * 16 * 4)}.EncodeJpeg();
  slow.replace(slow.find("\xFF\xC0") + 5, 4, "\x3F\xFF\x3F\xFF");  // its height and width
  engine::Files::Write(folder / "slow.jpg", slow);
  auto start = now();
  ASSERT_TRUE(engine::Picture::Decode(slow, 256));
  const Seconds decoding = now() - start;

  Scene(R"(<canvas><use template="UI/BodyShop/GalleryPanel"/></canvas>)");
  engine::Scenes::isSteady = false;
  platform::PhotoGallery::Get().Pick([](auto&, auto&) {});
  while (Says("galleryName0").empty()) Frame();
  start = now();
  Scene("<canvas/>");
  Frame();
  EXPECT_LT(now() - start, decoding / 2);
}

}  // namespace
}  // namespace game
