#include "game/records/livery.h"

#include <sstream>

#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/templates.h"
#include "engine/storage/picture.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/bonus.h"
#include "game/bodyshop/car_style.h"
#include "game/car/car_controle_script.h"
#include "game/career/main_menu.h"
#include "game/models/car_model.h"
#include "game/race/instantiate_spoiler.h"
#include "game/race/instantiate_wheels.h"
#include "game/records/car_logos.h"
#include "game/records/record_holder.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "tests/support/world.h"

namespace game {
namespace {

using engine::Color, engine::MeshRenderer, engine::Object, engine::Preferences, engine::Renderer,
    engine::Vec3, engine::Vec4;

struct LiveryTest : WorldTest {
  void SetUp() override {
    Splash::IsPlayerPrefs = true;
    GMS::loading = GMS::logoScene = false;
  }

  static void SaveAll(const CarLogos& look) {
    look.SaveColors(), look.SaveDecals(), look.SaveWheels();
    look.SaveSpoiler(), look.SaveSpoilerPosition();
    if (look.car == 0) look.SaveChassis();
  }
  // A livery in which no two fields of a kind are alike.
  static CarLook Painted() {
    float n = 0;
    auto number = [&] { return (n += 0.125f) * 0.1f; };
    auto color = [&] { return Color(number(), number(), number(), number()); };
    CarLook look;
    static_cast<PaintLook&>(look) = {color(),
                                     color(),
                                     false,
                                     number(),
                                     number(),
                                     false,
                                     number(),
                                     number(),
                                     number(),
                                     7,
                                     "/pictures/paint.png"};
    for (int i = 0; i < PaintJob::kLayers; ++i)
      look.decals[i] = {10 + i,   i == 1, color(),  number(), number(),
                        number(), i != 1, number(), number(), "/pictures/" + std::to_string(i)};
    static_cast<WheelLook&>(look) = {24, color(), color(), true, number(), number()};
    static_cast<SpoilerLook&>(look) = {22, false, color(), true, number(), number()};
    static_cast<SpoilerPosition&>(look) = {number(), -number(), number()};
    return look;
  }

  // The player's car, with everything that belongs on it.
  static Object& Spawn(int car, int model = -1) {
    Object& made = *engine::Templates::Create("Cars/Car_" + std::to_string(model < 0 ? car : model));
    made.tag = GMS::playerTag;
    made.Add<CarControleScript>();
    RecordHolder::AddTo(made, car);
    Livery::AddTo(made, car);
    return made;
  }
  // How much green a picture shows at a place on the car's body.
  static int GreenOn(Vec3 place, const engine::Picture& picture) {
    Vec3 at = engine::Camera::Main()->WorldToScreen(Find("CarBody").PointToWorld(place)) *
              (float(picture.width) / 1280);
    return picture.pixels[(size_t(picture.height - at.y) * picture.width + size_t(at.x)) * 4 + 1];
  }
  static const engine::Material& Paint(const Object& car) {
    return *car.Find("CarBodyWithWheels/CarBody")->Get<MeshRenderer>()->materials[0];
  }
  static const engine::Material& Rim(const Object& car, const char* part = "Turning/Rim") {
    auto corner = car.Find("CarBodyWithWheels/WheelColliders/WheelFL_collider");
    return *corner->Children()[0]->Find(part)->Get<MeshRenderer>()->materials.back();
  }
  static bool HasWheels(const Object& car, int wheels) {
    auto& set = car.Find("CarBodyWithWheels/WheelColliders/WheelRR_collider")->Children();
    return set.size() == 1 && set[0]->name == "Wheel" + std::to_string(wheels) + "(Clone)";
  }
};
}  // namespace

// ---------------------------------------------------------------- what is kept

TEST_F(LiveryTest, ComesBackWholeFromItsKeys) {
  // These names are in every player's preferences.
  const std::string kKeys =
      "CanUseSecondaryColor SecondaryColor SecondaryColorPower SecondaryColorOpacity CanUseMetallicPaint "
      "Metallic Smoothness CoatSmoothness CarPaintLogoNumber CarPaintCustomImagePath CompleteLogoNumber "
      "HoodLogoNumber SideLogoNumber CompleteXValue CompleteYValue CompleteSValue HoodXValue HoodYValue "
      "HoodSValue SideXValue SideYValue SideSValue CanColorComplete CanColorHood CanColorSide "
      "CompleteLogoColor HoodLogoColor SideLogoColor CompleteLogoSmoothness HoodLogoSmoothness "
      "SideLogoSmoothness CanUseCompleteMetallicPaint CanUseHoodMetallicPaint CanUseSideMetallicPaint "
      "CompleteMetallic HoodMetallic SideMetallic CompleteCustomImagePath HoodCustomImagePath "
      "SideCustomImagePath WheelNumber CaliperColor WheelsColor CanUseWheelsMetallicPaint WheelMetallicValue "
      "WheelSmoothnessValue CanUseSpoilerMetallicPaint SpoilerNumber SpoilerColor SpoilerMetallic "
      "SpoilerSmoothness CarToSpoilerPaint SpoilerOffSetZValue SpoilerOffSetYValue SpoilerScaleValue";
  const struct {
    int car;
    std::string prefix, own;
  } cases[] = {{12, "Car12", " CarColor"}, {0, "PlayerCar", " Color ChassisNumber"}};
  for (auto& c : cases) {
    CarLogos& look = CarLogos::Of(c.car);
    static_cast<CarLook&>(look) = Painted();
    if (c.car == 0) look.chassisNumber = 19;
    const CarLook painted = look;
    SaveAll(look);
    std::istringstream keys(kKeys + c.own);
    for (std::string key; keys >> key;) EXPECT_TRUE(Preferences::HasKey(c.prefix + key)) << key;
    static_cast<CarLook&>(look) = CarLook::Factory(c.car);
    look.Load();
    EXPECT_EQ(static_cast<CarLook&>(look), painted) << c.car;
  }
  EXPECT_FALSE(Preferences::HasKey("Car1Smoothness")) << "another car";
  EXPECT_EQ(CarLogos::Of(1), CarLook::Factory(1));
}

TEST_F(LiveryTest, KeysAreReadByThemselves) {
  CarLogos& look = CarLogos::Of(5);
  const CarLook before = look;
  CarLook expected = before;
  auto load = [&] {
    look.Load();
    EXPECT_EQ(static_cast<CarLook&>(look), expected);
  };
  Preferences::SetFloat("Car5Metallic", 0.9f);
  Preferences::SetString("Car5HoodCustomImagePath", "hood.png");
  Preferences::SetFloat("Car5SpoilerScaleValue", 0.3f);
  expected.metallicValue = 0.9f, expected.spoilerScaleValue = 0.3f;
  expected.decals[PaintJob::kHood].customImagePath = "hood.png";
  load();

  Preferences::SetInt("Car5WheelNumber", 24);
  expected.wheelNumber = 24;
  load();
  Preferences::SetInt("Car5CanUseWheelsMetallicPaint", 2);
  Preferences::SetFloat("Car5WheelSmoothnessValue", 0.7f);
  expected.canUseWheelsMetallicPaint = false, expected.wheelSmoothnessValue = 0.7f;
  load();
  Preferences::SetInt("Car5WheelNumber", 900);
  expected.wheelNumber = 60;  // a car never stands without wheels
  load();

  Splash::IsPlayerPrefs = false;
  look.wheelNumber = 7;
  SaveAll(look);
  load();
}

TEST_F(LiveryTest, CarsAreDeliveredInTheirColours) {
  const struct {
    int car;
    Color main, second;
    float power, opacity, metallic;
    bool isMetallic;
  } cases[] = {{0, {0.55f, 0.55f, 0.55f}, {0.151f, 0.151f, 0.151f}, 0.7f, 1, 0.2f, false},
               {1, {0.941f, 0.941f, 0.941f}, {0.17f, 0.17f, 0.17f}, 0.7f, 0.6f, 0.1f, true},
               {3, {0.849f, 0.052f, 0.052f}, {0.406f, 0, 0}, 0.7f, 0.65f, 0, false},
               {12, {0, 0.42f, 1}, {0, 0.04f, 0.5f}, 0.5f, 1, 0.1f, true},
               {22, {1, 0.468f, 0}, {0.57f, 0.216f, 0}, 0.5f, 1, 0, true},
               {24, {0.094f, 0.933f, 0.103f}, {0, 0.736f, 0.16f}, 0.7f, 1, 0.7f, true},
               {26, {0.406f, 0.406f, 0.406f}, {0.264f, 0.264f, 0.264f}, 0.5f, 1, 0.2f, true},
               {60, {0.941f, 0.941f, 0.941f}, {0.17f, 0.17f, 0.17f}, 0.7f, 0.6f, 0.1f, true}};
  for (auto& c : cases) {
    const CarLogos& look = CarLogos::Of(c.car);
    EXPECT_EQ(look.carColor, c.main) << c.car;
    EXPECT_EQ(look.secondaryColor, c.second) << c.car;
    EXPECT_EQ(look.secondaryColorPower, c.power) << c.car;
    EXPECT_EQ(look.secondaryColorOpacity, c.opacity) << c.car;
    EXPECT_EQ(look.metallicValue, c.metallic) << c.car;
    EXPECT_EQ(look.canUseMetallicPaint, c.isMetallic) << c.car;
    EXPECT_EQ(look.spoilerColor, c.main) << c.car;
    EXPECT_EQ(look.wheelNumber, 1) << c.car;
  }
}

// ---------------------------------------------------------------- what is seen

TEST_F(LiveryTest, PaintAndDecalsReachTheBody) {
  CarLook look = CarLook::Factory(3);
  engine::Material body;
  auto put = [&] { look.Body().Put(body); };
  put();
  EXPECT_EQ(body.colors["_MainColor"], look.carColor);
  EXPECT_EQ(body.floats["_FresnelPower"], look.secondaryColorPower);
  EXPECT_FALSE(body.textures["_SideDecal"]);

  look.canUseSecondaryColor = false;
  look.metallicValue = 0.5f;
  for (auto& decal : look.decals) {
    decal.logoNumber = 2, decal.logoColor = {0, 1, 0}, decal.metallicValue = 0.4f;
    decal.xValue = 0.1f, decal.yValue = 0.2f, decal.sValue = 2;
  }
  look.decals[PaintJob::kHood].canColor = false;
  look.decals[PaintJob::kSide].canUseMetallicPaint = true;
  put();
  EXPECT_EQ(body.colors["_SecondaryColor"], look.carColor);
  EXPECT_EQ(body.floats["_FresnelPower"], 0);
  EXPECT_EQ(body.floats["_Metallic"], 0) << "switched off";
  EXPECT_EQ(body.textures["_SideDecal"]->name, "Decals/Side/Side2");
  EXPECT_EQ(body.colors["_CompleteColor"], Color(0, 1, 0));
  EXPECT_EQ(body.colors["_HoodColor"], Color());
  EXPECT_EQ(body.floats["_HoodMetallic"], 0);
  EXPECT_EQ(body.floats["_SideMetallic"], 0.4f);
  auto place = [&](const char* decal, Vec4 expected) {
    EXPECT_LT(glm::length(body.vectors[decal] - expected), 1e-5f) << decal;
  };
  place("_CompleteDecal_ST", {2, 2, -0.6f, -0.3f});  // scale, offset
  place("_HoodDecal_ST", {2, 2, -0.6f, -0.3f});
  place("_SideDecal_ST", {2, 2, -0.4f, -0.7f});

  look.carPaintLogoNumber = 4;
  put();
  EXPECT_EQ(body.floats["_ToggleMainTexture"], 1);
  EXPECT_EQ(body.textures["_MainTexture"]->name, "Decals/CarPaint/CarPaint4");
  EXPECT_EQ(body.colors["_MainColor"], Color());

  look.decals[PaintJob::kSide].logoNumber = 999;
  put();
  EXPECT_FALSE(body.textures["_SideDecal"]) << "there is no such decal";
}

TEST_F(LiveryTest, ADecalLiesOverTheStripesOfTheFactory) {
  if (!Renderer::Open(Renderer::kOffscreen, 320, 180)) GTEST_SKIP() << "no off-screen pictures here";
  for (int car : {0, 4}) {
    Scene(R"(<surroundings mood="showroom"/><camera tag="MainCamera" position="0 7 1.4" rotation="90 0 0"/>
             <object behaviour="CarOnShow" hood="3" color="#C01818" car=")" +
          std::to_string(car) + "\"/>");
    Frame();
    auto& shape = CarModel::Of(car)->body;
    for (int quality : {0, 3}) {
      Renderer::SetQuality(quality);
      Renderer::Draw();
      auto picture = Renderer::ReadBack();
      // A broad white stripe covers the middle of the bonnet.
      for (float x = -0.2f; x <= 0.2f; x += 0.02f) {
        Vec3 bonnet(x, shape.hood.y, (shape.cowlZ + shape.noseZ) * 0.5f);
        EXPECT_GT(GreenOn(bonnet, picture), 180) << "car " << car << " in quality " << quality << ", " << x;
      }
    }
  }
  Renderer::Close();
}

TEST_F(LiveryTest, DecalsKeepToTheirPartOfTheBody) {
  if (!Renderer::Open(Renderer::kOffscreen, 640, 360)) GTEST_SKIP() << "no off-screen pictures here";
  const unsigned char kWhite[] = {255, 255, 255, 255};
  auto white = engine::Texture::FromPixels(1, 1, kWhite);
  const struct {
    int car;
    const char* decal;
    Vec3 painted, spared;
    const char* what;
  } kCases[] = {{0, "_CompleteDecal", {0.2f, 0.9f, -2.1f}, {0.2f, 0.95f, -1.79f}, "the rear window"},
                {4, "_HoodDecal", {0.6f, 0.9f, 1.2f}, {0, 1.3f, -0.4f}, "the roof"},
                {4, "_SideDecal", {0.7f, 1, -1.05f}, {0.205f, 0.95f, 1.2f}, "the flank of the scoop"}};
  for (auto& [car, decal, painted, spared, what] : kCases) {
    Scene(R"(<surroundings mood="showroom"/>
             <camera tag="MainCamera" position="0 7 0" rotation="90 90 0" fieldOfView="28"/>
             <object behaviour="CarOnShow" color="#600000" car=")" +
          std::to_string(car) + "\"/>");
    Frame();
    auto& paint = Find("CarBody").Get<MeshRenderer>()->OwnMaterial();
    paint.textures[decal] = white;
    paint.SetTextureScale(decal, engine::Vec2(0.2f));
    paint.SetTextureOffset(decal, engine::Vec2(0.4f));
    for (int quality : {0, 3}) {
      Renderer::SetQuality(quality);
      Renderer::Draw();
      auto picture = Renderer::ReadBack();
      EXPECT_GT(GreenOn(painted, picture), 180) << decal << " in quality " << quality;
      EXPECT_LT(GreenOn(spared, picture), 140) << what << " in quality " << quality;
    }
  }
  Renderer::Close();
}

TEST_F(LiveryTest, APictureOfOnesOwnHasAStandInWhileItIsMissing) {
  const std::string file = (folder / "own.png").string();
  engine::Files::Write(file, engine::Picture{2, 1, {255, 0, 0, 255, 0, 0, 255, 255}}.EncodePng());
  CarLook look;
  look.carPaintLogoNumber = look.decals[PaintJob::kSide].logoNumber = PaintJob::kOwnPicture;
  look.decals[PaintJob::kSide].customImagePath = file;
  engine::Material body;
  look.Body().Put(body);
  EXPECT_EQ(body.textures["_MainTexture"]->name, "Decals/CarPaint/CarPaint0");
  EXPECT_EQ(body.textures["_SideDecal"]->width, 1024);
}

TEST_F(LiveryTest, ThePlayersCarWearsIt) {
  CarLogos& look = CarLogos::Of(7);
  look.wheelNumber = 24, look.wheelColor = {0, 0, 1}, look.wheelMetallicValue = 1;
  look.spoilerNumber = 22, look.spoilerScaleValue = 0.25f;
  look.carPaintLogoNumber = 16;
  look.decals[PaintJob::kHood].logoNumber = 10, look.decals[PaintJob::kSide].logoNumber = 41;
  GMS::carSelected = 7;
  Object& car = Spawn(7);
  EXPECT_TRUE(HasWheels(car, 24));
  EXPECT_EQ(Rim(car).colors.at("_MainColor"), look.wheelColor);
  EXPECT_EQ(Rim(car, "Turning/RimFar").colors.at("_MainColor"), look.wheelColor) << "of fast spokes, too";
  EXPECT_EQ(Rim(car).floats.at("_Metallic"), 0) << "switched off";
  EXPECT_EQ(Rim(car).shader, "wheel:NO_BLEND");
  EXPECT_EQ(engine::Material::Named("tire")->shader, "tire:NO_BLEND");
  EXPECT_EQ(CarControleScript::carScript->spoilerMass, 10) << "8 kg and a quarter";
  ASSERT_TRUE(InstantiateSpoiler::playerSpoiler);
  auto& spoiler = *InstantiateSpoiler::playerSpoiler;
  EXPECT_NEAR(spoiler.localScale.x, 2.21f / 1.6f + 0.25f, 1e-5f);
  EXPECT_EQ(spoiler.Get<MeshRenderer>()->materials[0]->textures["_MainTexture"],
            Paint(car).textures.at("_MainTexture"));
  EXPECT_EQ(CarStyle::look, look);
  EXPECT_EQ(InstantiateWheels::wheelsSelected, 24);
  EXPECT_EQ(GMS::totalMoneyBonus, 8);
  EXPECT_EQ(GMS::totalXpBonus, 4) << "side 41 has no bonus";

  MainMenu::menuDaily = true;
  GMS::dailyRandomWheelsSelected = 9;
  car.DestroyNow();
  EXPECT_EQ(engine::Material::Named("tire")->shader, "tire");
  GMS::race = true;
  Object& drawn = Spawn(7);
  EXPECT_EQ(Rim(drawn).shader, "wheel");
  EXPECT_TRUE(HasWheels(drawn, 9));
  EXPECT_EQ(Paint(drawn).colors.at("_MainColor"), PaintJob::Stock(7).main);
  EXPECT_FALSE(InstantiateSpoiler::playerSpoiler);
  EXPECT_EQ(CarControleScript::carScript->spoilerMass, 0);
}

TEST_F(LiveryTest, ASpoilerStaysOnTheBody) {
  Object& car = *engine::Templates::Create("Cars/Car_5");
  auto& spoiler = *InstantiateSpoiler::Mount(car, 4);
  auto fit = [&](SpoilerPosition position) {
    InstantiateSpoiler::Fit(car, spoiler, 1.6f, position);
    return spoiler.localPosition.z;
  };
  EXPECT_EQ(fit({0.1f, 0.05f, 0}), 0.1f);
  EXPECT_NEAR(spoiler.localPosition.y, 0.05f, 0.02f);
  EXPECT_EQ(spoiler.localPosition.z, 0.1f);
  float rearWindow = fit({2, 0, 0}), tail = fit({-2, 0, 0});
  EXPECT_TRUE(rearWindow > 0.2f && rearWindow < 0.7f) << rearWindow;
  EXPECT_TRUE(tail < -0.05f && tail > -0.25f) << tail;
  EXPECT_EQ(InstantiateSpoiler::Reach(car, spoiler).x, tail);

  Object& hatchback = *engine::Templates::Create("Cars/Car_3");
  auto& wing = *InstantiateSpoiler::Mount(hatchback, 4);
  EXPECT_GT(wing.Position().y, 1.2f) << "it stands on the roof";
  InstantiateSpoiler::Fit(hatchback, wing, 1.6f, {-0.5f, 0, 0});
  EXPECT_GT(wing.localPosition.y, -0.07f) << "it doesn't slip down the tail";

  Object& finned = *engine::Templates::Create("Cars/Car_25");
  auto& hoop = *InstantiateSpoiler::Mount(finned, 39);
  InstantiateSpoiler::Fit(finned, hoop, 1.6f, {0.3f, 0, 0});
  EXPECT_LT(hoop.localPosition.y, 0.05f) << "it stands beside the fin, not on it";
}

TEST_F(LiveryTest, TheFeetOfASpoilerStandOnTheBody) {
  for (int number : {1, 3, 10, 18})
    for (int spoiler : {3, 27, 42, 45})
      for (float larger : {0.f, 0.3f}) {
        Object& car = *engine::Templates::Create("Cars/Car_" + std::to_string(number));
        auto& wing = *InstantiateSpoiler::Mount(car, spoiler);
        auto stilts = wing.Find("Stilts");
        auto feet = stilts->Get<MeshRenderer>()->mesh->Bounds();
        float wide = 0;
        for (float place : {0.f, -0.5f}) {
          InstantiateSpoiler::Fit(car, wing, 1.95f, {place, 0, larger});
          Vec3 foot = stilts->PointToWorld({feet.max.x, 0, feet.max.z});
          EXPECT_LT(MeetBody(car, foot + Vec3(0, 0.2f, 0), {0, -0.32f, 0}), 1)
              << "spoiler " << spoiler << " on car " << number << " at " << foot.x << " " << foot.z;
          if (place == 0) wide = wing.localScale.x;
          EXPECT_EQ(wing.localScale.x, wide) << "it doesn't shrink where the tail is rounded";
        }
      }
}

TEST_F(LiveryTest, ASpoilerWearsThePatternOfTheBodyBelow) {
  auto placeInPattern = [](const engine::Material& paint, Vec3 own) {
    Vec4 ends = paint.vectors.at("_Body");
    return Vec3(own.x / paint.vectors.at("_Body2").x, (own.y - ends.z) / (ends.w - ends.z),
                (own.z - ends.x) / (ends.y - ends.x));
  };
  for (int number : {3, 4, 18})
    for (SpoilerPosition position : {SpoilerPosition{}, {0.05f, 0.2f, 0.3f}}) {
      Object& car = *engine::Templates::Create("Cars/Car_" + std::to_string(number));
      auto& spoiler = *InstantiateSpoiler::Mount(car, 4);
      InstantiateSpoiler::Fit(car, spoiler, 1.9f, position);
      auto& wing = *spoiler.Get<MeshRenderer>();
      auto box = wing.mesh->Bounds();
      Vec3 tip(box.max.x, (box.min.y + box.max.y) * 0.5f, box.max.z);
      auto& shell = *car.Find("CarBodyWithWheels/CarBody");
      Vec3 below = shell.PointToLocal(spoiler.PointToWorld({tip.x, 0, tip.z}));
      below.y -= position.spoilerOffSetYValue;
      Vec3 worn = placeInPattern(*wing.materials[0], tip), expected = placeInPattern(Paint(car), below);
      EXPECT_LT(glm::distance(worn, expected), 1e-3f)
          << number << ": " << worn.x << " " << worn.y << " " << worn.z;
    }
}

TEST_F(LiveryTest, ASpoilerReplacesTheLipOfTheBody) {
  Object& car = *engine::Templates::Create("Cars/Car_4");
  auto lip = car.Find("CarBodyWithWheels/CarBody/Lip");
  ASSERT_TRUE(lip);
  EXPECT_EQ(&Paint(car), lip->Get<MeshRenderer>()->materials[0].get()) << "they are painted together";
  for (int spoiler : {3, 0}) {
    InstantiateSpoiler::Mount(car, spoiler);
    EXPECT_EQ(lip->activeSelf(), spoiler == 0);
  }
}

// ---------------------------------------------------------------- in the body shop

TEST_F(LiveryTest, TheBodyShopShowsWhatIsChosen) {
  GMS::bodyShop = true;
  GMS::carSelected = 5;
  CarLook& shown = BodyShop::shown = CarLogos::Of(5);
  Object& car = Spawn(5);
  shown.carColor = {1, 0, 1};
  shown.wheelNumber = 14, shown.caliperColor = {0, 1, 0};
  shown.spoilerNumber = 3;
  shown.spoilerOffSetZValue = 3;
  Frame();
  EXPECT_EQ(Paint(car).colors.at("_MainColor"), shown.carColor);
  EXPECT_TRUE(HasWheels(car, 14));
  EXPECT_EQ(Rim(car).colors.at("_SecondaryColor"), shown.caliperColor);
  EXPECT_TRUE(InstantiateSpoiler::playerSpoiler);
  EXPECT_LT(InstantiateSpoiler::playerSpoiler->localPosition.z, 1) << "it doesn't hang in the air";
  EXPECT_EQ(shown.spoilerOffSetZValue, 3) << "another body may have room for it";
  shown.spoilerNumber = 0;
  Frame();
  EXPECT_FALSE(InstantiateSpoiler::playerSpoiler);
  EXPECT_EQ(CarLogos::Of(5).wheelNumber, 1) << "nothing is installed";
}

}  // namespace game
