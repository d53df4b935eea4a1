#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "game/car/car_nitro.h"
#include "game/hub/player_home.h"
#include "game/hub/sub_selection_panel.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/presentation/quality/my_garbage_collector.h"
#include "game/race/race.h"
#include "game/state/gms.h"
#include "platform/device.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;

namespace {
struct QualityTest : WorldTest, platform::Device {
  float dpi = 96, testFrame = 0;
  bool isOnBattery = false;
  mutable int testFrames = 0;
  float Dpi() const override { return dpi; }
  bool IsOnBattery() const override { return isOnBattery; }
  float TimeTestFrame() const override { return ++testFrames, testFrame; }

  QualityTest() { Use(this); }
  ~QualityTest() override { Use(nullptr); }
  static void Start(const char* scene, int width = 1280, int height = 720) {
    Renderer::Open(Renderer::kNone, width, height);
    Scenes::Start(scene);
    Frame();
  }
  static void PlayAt(float fps, float seconds) { Frames(int(fps * seconds), 1 / fps); }
  // The detail level, the shader detail and the renderer's level.
  static std::string Levels() {
    return std::to_string(GMS::detailQualityLevel) + std::to_string(GMS::tempQualityLevel) +
           std::to_string(Renderer::Quality());
  }
};

TEST_F(QualityTest, SlowRacesGoDownTheLadderAndFastOnesComeBackUp) {
  Document::Define("scenes/Race9",
                   R"(<scene><camera name="Main Camera" behaviour="Quality_Settings"/></scene>)");
  Document::Define("scenes/LogoScene",
                   R"(<scene><object behaviour="GMS -MyAdaptiveQualityScript" persist="true"/></scene>)");
  Start("Race9");
  CameraRace::isAnimationFinish = true;
  auto climb = [](float fps, int verdicts) {
    std::string steps;
    for (int race = 0; race < 2 * verdicts; ++race) {
      PlayAt(fps, 7);
      MyAdaptiveQualityScript::inst->ResolveNewQuality();  // as the loading screen does
      Scenes::Load("Race9");
      if (race % 2) steps += Levels() + " ";
    }
    return steps;
  };
  EXPECT_EQ(climb(20, 9), "433 423 413 403 402 401 400 300 300 ");
  EXPECT_EQ(Renderer::CurrentShaderTier(), Renderer::kDiffuse);
  EXPECT_EQ(climb(40, 8), "400 401 402 412 422 432 532 532 ");
  EXPECT_EQ(Renderer::CurrentShaderTier(), Renderer::kStandard);
  EXPECT_EQ(MyAdaptiveQualityScript::inst->QualityLevelSummary(), -1);
}

TEST_F(QualityTest, EachDetailLevelSwitchesOneMoreThing) {
  Start("Race6");
  for (int detail = 0; detail <= 5; ++detail) {
    GMS::detailQualityLevel = detail;
    GMS::SetQuality(0);  // The renderer's level has no say in this.
    Scenes::Load("Race6");
    Frame();
    EXPECT_EQ(ScreenEffects::colorGrading, detail > 0) << detail;
    EXPECT_EQ(bool(ScreenEffect::Active<Vignette>()), detail > 0) << detail;
    EXPECT_EQ(bool(ScreenEffect::Active<Blur_8Samples>()), detail > 1) << detail;
    EXPECT_EQ(ScreenEffects::bloom > 0, detail > 1) << detail;
    EXPECT_EQ(ScreenEffects::antialiasing, detail > 2) << detail;
    EXPECT_EQ(GMS::myMainCamera->flares, detail > 3) << detail;
    EXPECT_EQ(Object::FindAllByTag("Crowd").size(), detail > 4 ? 2u : 0u) << detail;
    auto isSpectator = [](auto& material) { return material && material->shader == "people:STILL"; };
    EXPECT_TRUE(std::ranges::any_of(engine::MeshRenderer::All(), [&](auto* renderer) {
      return renderer->object().name.starts_with("Scenery") &&
             std::ranges::any_of(renderer->materials, isSpectator);
    })) << detail;
  }
}

TEST_F(QualityTest, DynamicResolutionGoesDownTo720LinesAndBack) {
  Start("Race2", 1920, 1080);
  EXPECT_EQ(GMS::startScreenWidth, 1920);
  EXPECT_TRUE(Logged("Set screen resolution to 1920 x 1080"));
  PlayAt(10, 10);
  EXPECT_NEAR(Renderer::ResolutionScale(), 0.667f, 0.001f);
  PlayAt(60, 4);
  EXPECT_EQ(Renderer::ResolutionScale(), 1);
  GMS::useAdaptiveQuality = false;
  PlayAt(10, 2);
  EXPECT_EQ(Renderer::ResolutionScale(), 1) << "the player has chosen it";
  Renderer::Open(Renderer::kNone, 1680, 720);
  Frame();
  EXPECT_TRUE(Logged("Set screen resolution to 1680 x 720")) << "a resized window is measured again";
}

TEST_F(QualityTest, ADenseScreenIsDrawnCoarserButItsScreenshotIsWhole) {
  dpi = 480;
  Start("PlayerHome", 2160, 1080);
  EXPECT_TRUE(Logged("Set screen resolution to 1350 x 675"));
  MyPostProcessScript::inst->SetFullScreenForScreenShot();
  EXPECT_EQ(MyPostProcessScript::inst->myRenderTexture->width, 2160);
  EXPECT_EQ(MyPostProcessScript::inst->myRenderTexture->height, 1080);
}

TEST_F(QualityTest, TheTitleIsShownThroughATextureOfTheChosenResolution) {
  Start("StartGame");
  GMS::useAdaptiveQuality = false;
  GMS::screenSizeMultiplicator = 0.5f;
  MyPostProcessScript::inst->CreateRenderTexture();
  auto shown = Find<Image>("myImage").material->textures["_MainTex"];
  EXPECT_EQ(shown, GMS::myMainCamera->target);
  EXPECT_EQ(shown->height, 360);
}

TEST_F(QualityTest, NitroShowsSpeedLinesAndItsVignetteAboveTheLowestDetail) {
  Start("Race2");
  auto& controller = *MyPostProcessScript::inst;
  const struct {
    int detail;
    bool nitro, isShown;
  } steps[] = {{1, true, true}, {0, false, false}, {0, true, false}};
  for (auto& step : steps) {
    GMS::detailQualityLevel = step.detail;
    CarNitro::nitroOn = step.nitro;
    controller.Frame();
    EXPECT_EQ(controller.speedLines->active, step.isShown);
    EXPECT_EQ(controller.vignette->_Vignette->name == "Screens/NitroVignette", step.isShown);
  }
}

TEST_F(QualityTest, TheFirstStartRatesTheDeviceAndLaterOnesDont) {
  testFrame = 1 / 24.f;
  Start("StartGame");
  EXPECT_NEAR(GMS::totalDeviceRating, 20.5f, 0.1f);
  EXPECT_EQ(Levels(), "511");
  EXPECT_EQ(GMS::qualityLevel, 1);
  EXPECT_EQ(Renderer::CurrentShaderTier(), Renderer::kDiffuse);

  GMS::qualityLevel = 3;
  GMS::SaveGMS();
  World::Quit();
  testFrames = 0;
  Start("StartGame");
  EXPECT_EQ(testFrames, 0);
  EXPECT_EQ(GMS::qualityLevel, 3);
}

TEST_F(QualityTest, TheFrameRateFollowsWhatMoves) {
  Start("Race2");
  GMS::inst->enableFrameRate = true;
  Frame();
  EXPECT_EQ(Clock::targetFrameRate, 30) << "the intro";
  Seconds(6);
  Race::inst->StartRace();
  while (!Race::start) Frame();
  Frame();
  EXPECT_EQ(Clock::targetFrameRate, 60);

  Scenes::Load("PlayerHome");
  PlayAt(20, 12);
  SubSelectionPanel::inst->ShowTab(SubSelectionPanel::kSettings);
  PlayAt(20, 25);
  EXPECT_EQ(Clock::targetFrameRate, 15) << "nothing has happened for a while";
  Find("musicSlider").GetInParents<ScrollView>()->velocity.y = 400;
  Frames(3);
  EXPECT_EQ(Clock::targetFrameRate, 30) << "a list glides";
  EXPECT_LT(GMS::timeWithNoTouch, 0.1f);
}

TEST_F(QualityTest, OnlyOnBatteryAScreenAtRestIsDrawnLessOften) {
  Start("MainMenu");
  for (int rate : {60, 15, 60}) {
    isOnBattery = rate == 15;
    PlayAt(20, 30);
    EXPECT_EQ(Clock::targetFrameRate, rate);
  }
}

TEST_F(QualityTest, OnBatteryAHeldKeyCountsAsAFinger) {
  isOnBattery = true;
  for (auto* scene : {"RaceSolo", "Race1"}) {
    Start(scene);
    PlayAt(20, 40);
    EXPECT_EQ(Clock::targetFrameRate, 15) << scene;
    Input::FeedKey("Up", true);  // the pedal
    PlayAt(20, 3);
    EXPECT_EQ(Clock::targetFrameRate, 30) << scene;
    Input::FeedKey("Up", false);
    Frame();
  }
}

TEST_F(QualityTest, MemoryIsReturnedOnlyWhileNothingHappens) {
  Start("MainMenu");
  EXPECT_FALSE(MyGarbageCollector::isCollecting);
  GMS::pause = true;
  Frame();
  EXPECT_TRUE(MyGarbageCollector::isCollecting);
}
}  // namespace
