#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/rig.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/bodyshop/body_shop.h"
#include "game/bodyshop/body_shop_tab_menu.h"
#include "game/builder/create_car.h"
#include "game/builder/create_car_tab_menu.h"
#include "game/car/car_controle_script.h"
#include "game/car/cars_in_play.h"
#include "game/career/main_menu.h"
#include "game/garage/garage_stage.h"
#include "game/garage/garage_tab_menu.h"
#include "game/garage/test_drive/test_drive.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/opponent/computer_controle_script.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/camera_target.h"
#include "game/presentation/cameras/camera_target_body_shop.h"
#include "game/presentation/cameras/camera_target_create_car.h"
#include "game/presentation/cameras/camera_target_garage.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/cameras/spot_cameras.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/presentation/quality/my_adaptive_quality_script.h"
#include "game/presentation/render_texture_script.h"
#include "game/race/hud/top_panel_race.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/splash.h"
#include "tests/support/world.h"

using namespace game;
using engine::Clock;
using engine::Object;
using engine::Vec3;
using engine::VirtualCamera;

namespace {
// A race on a real strip.
struct RaceCamerasTest : WorldTest {
  static MyCameraRigScript& Rig() { return *MyCameraRigScript::inst; }
  static CameraRace& Director() { return *CameraRace::inst; }
  static Object& Player() { return *InstantiateCars::inst->playerCar; }
  static Object& Opponent() { return *InstantiateCars::inst->computerCar; }
  static VirtualCamera& CameraOf(const char* name) { return *Find(name).GetInChildren<VirtualCamera>(); }

  static void Start(const char* scene = "Race2") {
    engine::Scenes::Start(scene);
    Frame();
  }
  static void StartInLane(int lane) {
    do Start();
    while (InstantiateCars::inst->lane != lane);
  }
  static void SkipIntro() {
    Rig().SkipIntroAnimation();
    Frame();
  }
  static void Put(Object& car, float z) {
    Vec3 at = car.Position();
    car.SetPosition({at.x, at.y, z});
  }
  // The camera that leads, by the object that is switched for it.
  static std::string Leading() {
    auto leading = Find<engine::CameraRig>("CameraRig").Leading();
    for (auto* name : {"intro1", "intro2", "automaticRaceCamera", "finishRaceCamera", "zoomFinishCamera",
                       "resultCamera", "resultsPlayableDirector"})
      for (auto* o = &leading->object(); o; o = o->Parent())
        if (o->name == name) return name;
    return leading->object().name;
  }
};

TEST_F(RaceCamerasTest, IntroHandsOverShortlyBeforeItsEndOrAtATap) {
  Start();
  auto intro = Rig().playableDirector;
  EXPECT_EQ(Leading(), intro->object().name);
  Seconds(4.6f);
  EXPECT_FALSE(CameraRace::isAnimationFinish);
  Seconds(0.3f);
  EXPECT_TRUE(CameraRace::isAnimationFinish);
  EXPECT_FALSE(intro->object().activeSelf());
  EXPECT_EQ(Leading(), "automaticRaceCamera");

  Start();
  EXPECT_FALSE(CameraRace::isAnimationFinish) << "of the race before";
  Rig().SkipIntroAnimation();
  EXPECT_TRUE(CameraRace::isAnimationFinish);
  EXPECT_EQ(Leading(), "automaticRaceCamera") << "no other camera is seen for a frame";
}

TEST_F(RaceCamerasTest, ATapLeavesNoTrailOfSmokeOnTheWayToTheLine) {
  Start();
  Seconds(1);
  auto smoke = [] {
    int puffs = 0;
    for (auto& effect : Player().GetAllInChildren<engine::Particles>()) puffs += effect->Count();
    return puffs;
  };
  EXPECT_GT(smoke(), 10);
  SkipIntro();
  EXPECT_LT(smoke(), 10);
}

TEST_F(RaceCamerasTest, TheLeftLaneSeesTheMirrorOfTheRight) {
  float x[2];
  for (int lane : {0, 1}) {
    StartInLane(lane);
    SkipIntro();
    Seconds(3);
    auto& eye = GMS::myMainCamera->object();
    x[lane] = eye.Position().x;
    EXPECT_LT(eye.Position().z, Player().Position().z - 8);
    EXPECT_GT(x[lane] * Player().Position().x, 0) << "behind the player's lane";
  }
  EXPECT_NEAR(x[0], -x[1], 0.1f);
}

TEST_F(RaceCamerasTest, EachViewHasItsCameraAndTheChosenOneIsKept) {
  struct {
    int view;
    const char* leading;
    bool orbits;
    int last;
  } cases[] = {{1, "Orbit Main Camera", true, 1},
               {2, "automaticRaceCamera", false, 2},
               {5, "finishRaceCamera", false, 2},
               {1, "Orbit Main Camera", true, 1},
               {5, "finishRaceCamera", false, 1}};
  Start();
  SkipIntro();
  for (auto& [view, leading, orbits, last] : cases) {
    Director().cameraView = view;
    Frame();
    EXPECT_EQ(Leading(), leading) << view;
    EXPECT_EQ(CameraRotate::inst->activeAndEnabled(), orbits) << view;
    EXPECT_EQ(CameraRace::lastCameraView, last) << view;
  }
  EXPECT_TRUE(Race::isFinishingRace);
  Start();
  SkipIntro();
  EXPECT_EQ(Director().cameraView, 1) << "the next race begins with it";
}

TEST_F(RaceCamerasTest, InAPauseTheFreeViewIsThereInItsFirstFrame) {
  Start();
  SkipIntro();
  Seconds(2);
  TopPanelRace::inst->Pause();
  Frame();
  auto& eye = GMS::myMainCamera->object();
  Vec3 chase = eye.Position();
  TopPanelRace::inst->CameraAngle();
  Frame();
  Vec3 first = eye.Position();
  EXPECT_GT(glm::distance(first, chase), 3);
  Seconds(1);
  EXPECT_LT(glm::distance(first, eye.Position()), 0.1f);
}

TEST_F(RaceCamerasTest, RunnerStaysBetweenTheCarsAndNearThePlayers) {
  struct {
    float player, opponent, runner;
  } cases[] = {{100, 95, 96.75f}, {100, 90, 96.5f}, {100, 110, 103}, {398, 350, 398}};
  Start();
  SkipIntro();
  for (auto& [player, opponent, runner] : cases) {
    Put(Player(), player);
    Put(Opponent(), opponent);
    RaceFinish::inst->checkDistance = 392;
    Director().LateFrame();
    Vec3 at = Find("Runner").Position();
    EXPECT_NEAR(at.x, 0, 1e-5f);
    EXPECT_FLOAT_EQ(at.y, 0.5f);
    EXPECT_NEAR(at.z, runner, 1e-3f) << player << " " << opponent;
  }
}

TEST_F(RaceCamerasTest, SpeedWidensTheViewAndShakesIt) {
  struct {
    float speed, throttle;
    bool pause;
    float amplitude, frequency, view;
  } cases[] = {{0, 1, false, 0.3f, 0.5f, 29.8628f},
               {150, 1, false, 0.5f, 5.25f, 36.7328f},
               {400, 1, false, 0.5f, 8, 43.6028f},
               {150, 0.5f, false, 0.375f, 2.625f, 36.7328f},
               {150, 1, true, 0.3f, 0.5f, 36.7328f}};
  Start();
  SkipIntro();
  auto& car = *CarControleScript::carScript;
  auto& camera = CameraOf("automaticRaceCamera");
  for (auto& [speed, throttle, pause, amplitude, frequency, view] : cases) {
    car.carSpeed = speed, car.TPS = throttle, car.gearUp = true;
    GMS::pause = pause;
    Rig().LateFrame();
    EXPECT_NEAR(camera.shakeAmplitude, amplitude, 1e-4f) << speed;
    EXPECT_NEAR(camera.shakeFrequency, frequency, 1e-4f) << speed;
    EXPECT_NEAR(camera.fieldOfView, view, 1e-3f) << speed;
  }
  GMS::pause = false;
  car.gearUp = false;
  for (int i = 0; i < 600; ++i) Rig().LateFrame();
  EXPECT_NEAR(camera.fieldOfView, 29.8628f, 0.1f) << "a shift draws it in";
}

TEST_F(RaceCamerasTest, FinishCameraIsAtTheLineWithTheCar) {
  Start();
  SkipIntro();
  auto& camera = CameraOf("finishRaceCamera");
  auto& car = *CarControleScript::carScript;
  EXPECT_FLOAT_EQ(Find("finishRaceCamera").Position().z, 412.336f);
  Director().cameraView = 5;
  Director().LateFrame();
  struct {
    float z, share, view;
  } cases[] = {{318.336f, 0, 17.0615f},
               {362.336f, 0.55f * 44 / 84, 23.4622f},
               {402.336f, 0.55f, 29.8628f},
               {450, 0.55f, 29.8628f}};  // from there it goes on by itself
  for (auto& [z, share, view] : cases) {
    Put(Player(), z);
    car.carSpeed = 120;
    Rig().LateFrame();
    EXPECT_NEAR(camera.pathPosition / camera.PathMaximum(), share, 0.01f) << z;
    EXPECT_NEAR(camera.fieldOfView, view, 1e-3f) << z;
  }
}

TEST_F(RaceCamerasTest, FinishCameraStandsBesideTheCarAtEveryFrameRate) {
  for (float distance : {402.336f, 804.672f})
    for (float rate : {30.f, 60.f, 144.f}) {
      Start();
      SkipIntro();
      GMS::distance = distance;
      Clock::deltaTime = 1 / rate;
      constexpr float kSpeed = 200;  // km/h
      CarControleScript::carScript->carSpeed = kSpeed;
      Rig().LateFrame();
      Rig().TurnOnFinishRaceCamera();
      auto& camera = CameraOf("finishRaceCamera");
      for (float z = distance - kSpeed * RaceFinish::checkDistanceFinishRatio; z < distance;
           z += kSpeed / 3.6f / rate) {
        Put(Player(), z);
        Rig().LateFrame();
        camera.Update(Clock::deltaTime);
      }
      EXPECT_NEAR(camera.position.z - distance, 5, 2) << distance << " m at " << rate;
    }
}

TEST_F(RaceCamerasTest, APhotoFinishIsSeenFromTheLine) {
  Start();
  SkipIntro();
  Put(Player(), 400);
  Put(Opponent(), 399);
  Director().cameraView = 5;
  Director().LateFrame();
  Rig().LateFrame();
  Director().cameraView = 6;
  Director().LateFrame();
  Rig().LateFrame();
  EXPECT_EQ(Leading(), "zoomFinishCamera");
  Vec3 eye = Find("zoomFinishCamera").GetInChildren<VirtualCamera>()->object().Position();
  EXPECT_FLOAT_EQ(eye.z, GMS::distance);
  EXPECT_FLOAT_EQ(eye.y, 0.25f);
  Frame();
  EXPECT_GE(Find("Runner").Position().z, Player().Position().z);
  Put(Player(), 404);
  Frame();
  EXPECT_EQ(Leading(), "zoomFinishCamera") << "until both are over";
  Put(Player(), 405);
  Put(Opponent(), 404);
  Frames(2);
  EXPECT_EQ(Leading(), "finishRaceCamera");
  EXPECT_TRUE(Director().followPlayerFromZoom);
}

TEST_F(RaceCamerasTest, ResultsShowTheOpponentThenThePlayer) {
  Start();
  SkipIntro();
  Director().cameraView = 3;
  Frame();
  auto& scene = Find<engine::Cutscene>("resultsPlayableDirector");
  EXPECT_EQ(Leading(), "resultsPlayableDirector");
  EXPECT_EQ(scene.object().Position(), Opponent().Position());
  Seconds(1.4f);
  EXPECT_FALSE(GMS::canCheckForResult);
  Seconds(0.2f);
  EXPECT_TRUE(GMS::canCheckForResult);
  Seconds(scene.duration - 1.6f);
  EXPECT_EQ(scene.object().Position(), Player().Position());
  EXPECT_FALSE(Rig().finishPlayingResultAnimation);
  Seconds(scene.duration);
  EXPECT_TRUE(Rig().finishPlayingResultAnimation);
  EXPECT_EQ(Leading(), "resultCamera");

  Start();
  SkipIntro();
  GMS::aTutorialIsOn = true;
  Director().cameraView = 3;
  Frame();
  EXPECT_EQ(Leading(), "resultCamera") << "a tutorial shows no cars";
}

TEST_F(RaceCamerasTest, NoViewLeavesTheStrip) {
  for (int lane : {0, 1}) {
    StartInLane(lane);
    auto check = [&](const char* what) {
      Vec3 eye = GMS::myMainCamera->object().Position();
      EXPECT_LT(std::abs(eye.x), 6.05f) << what << ", lane " << lane;
      EXPECT_GT(eye.y, 0.1f) << what << ", lane " << lane;
    };
    while (!CameraRace::isAnimationFinish) {
      Frame();
      check("intro");
    }
    for (int view : {2, 1, 2, 5}) {
      Director().cameraView = view;
      for (int i = 0; i < 90; ++i) {
        Frame();
        check("view");
      }
    }
    for (float yaw = -360; yaw < 360; yaw += 45) {
      Director().cameraView = 1;
      CameraRotate::inst->xDeg = yaw;
      CameraRotate::inst->desiredDistance = 15;
      Seconds(1);
      check("orbit");
    }
  }
}

// ---------------------------------------------------------------- the orbit camera

struct OrbitTest : WorldTest {
  OrbitTest() {
    Scene(R"(<virtualcamera name="Orbit Main Camera" behaviour="CameraRotate"/>
             <object name="Target" position="0 0.5 0"/>)");
    Frame();
    Orbit().rotateOnOff = 0;
  }
  static CameraRotate& Orbit() { return *CameraRotate::inst; }
};

TEST_F(OrbitTest, AnglesAreWrappedAndKeptWithinTheirLimits) {
  struct {
    float angle, min, max, kept;
  } cases[] = {{365, -360, 360, 5}, {-365, -360, 360, -5}, {100, -80, 80, 80}, {30, -180, -180, -180}};
  for (auto& [angle, min, max, kept] : cases)
    EXPECT_FLOAT_EQ(CameraRotate::ClampAngle(angle, min, max), kept) << angle;
}

TEST_F(OrbitTest, ItEasesToTheWantedViewAndRests) {
  auto& orbit = Orbit();
  orbit.xDeg = 90, orbit.yDeg = 30, orbit.desiredDistance = 100;
  Frames(2);
  EXPECT_FALSE(orbit.hasReachedPosition);
  Seconds(4);
  EXPECT_TRUE(orbit.hasReachedPosition);
  EXPECT_FLOAT_EQ(orbit.desiredDistance, 20) << "its largest distance";
  Vec3 eye = orbit.object().Position(), wanted(-20 * std::cos(30 * engine::kRadians), 10.5f, 0);
  EXPECT_LT(glm::length(eye - wanted), 0.05f);

  orbit.targetOffset = {0, 0, 2};
  Frame();
  EXPECT_NEAR(orbit.object().Position().z, wanted.z - 2, 0.05f);
}

TEST_F(OrbitTest, FingersTurnAndPinchIt) {
  auto& orbit = Orbit();
  float yaw = orbit.xDeg, pitch = orbit.yDeg;
  auto move = [](int finger, engine::Vec2 to, engine::Touch::Phase phase) {
    engine::Input::FeedTouch(finger, to, phase);
    Frame();
  };
  GMS::touchZone = true;
  move(0, {600, 300}, engine::Touch::kBegan);
  move(0, {700, 330}, engine::Touch::kMoved);
  EXPECT_NEAR(orbit.xDeg - yaw, 100 * 0.25f / 1.875f, 1e-3f);
  EXPECT_NEAR(orbit.yDeg - pitch, 30 * 0.25f / 1.875f, 1e-3f);
  EXPECT_FALSE(orbit.hasReachedPosition);
  GMS::touchZone = false;
  move(1, {700, 530}, engine::Touch::kBegan);
  float distance = orbit.desiredDistance;
  move(1, {700, 430}, engine::Touch::kMoved);
  EXPECT_NEAR(orbit.desiredDistance - distance, 100 * 0.01f / 1.875f, 0.01f)
      << "closer fingers: further away";
  orbit.desiredDistance = 3;
  Frame();
  EXPECT_EQ(orbit.desiredDistance, 3) << "fingers that rest leave the camera where a tap sends it";
}

TEST_F(OrbitTest, KeysAndTheMouseSteerItInBuildsThatHaveThem) {
  using engine::Input;
  Splash::keyboardControls = true, Splash::touchControls = false;
  auto& orbit = Orbit();
  float yaw = orbit.xDeg;
  Input::FeedKey("Left", true), Input::FeedKey("Left", false);
  Frames(2);
  EXPECT_NEAR(orbit.xDeg - yaw, 2.5f / 1.875f, 1e-3f);
  Input::FeedWheel({640, 360}, 10);
  Frame();
  EXPECT_NEAR(orbit.desiredDistance, 6 * 0.8f, 1e-3f);
  for (auto* key : {"Middle Mouse", "Left Alt", "Left Ctrl"}) Input::FeedKey(key, true);
  Input::FeedMouseMovement({0, 100});
  Frame();
  EXPECT_NEAR(orbit.desiredDistance, 6 * 0.8f * 1.25f, 1e-3f);
}

TEST_F(OrbitTest, ItStaysAboveTheFloor) {
  auto& orbit = Orbit();
  orbit.yDeg = -30;
  Frame();
  for (int i = 0; i < 300; ++i) {
    Frame();
    ASSERT_GE(orbit.object().Position().y, 0.15f - 1e-4f);
  }
  EXPECT_GT(orbit.yDeg, -10);
}

TEST_F(OrbitTest, ItStaysUnderTheCeilingAndComesBackFromThere) {
  auto& orbit = Orbit();
  auto& lens = orbit.object().Get<engine::VirtualCamera>()->fieldOfView;
  float before = lens;
  orbit.stageTo = Vec3(9, 4.5f, 9);
  orbit.yDeg = 70, orbit.desiredDistance = 8;
  for (int i = 0; i < 200; ++i) {
    Frame();
    ASSERT_LE(orbit.object().Position().y, 4.5f);
  }
  EXPECT_GT(lens, before + 10) << "it shows the whole car from there";
  orbit.yDeg = 5;
  Seconds(3);
  EXPECT_NEAR(glm::distance(orbit.object().Position(), Find("Target").Position()), 8, 0.05f);
  EXPECT_NEAR(lens, before, 0.1f);
}

TEST_F(OrbitTest, ARaceRemembersItsViewByLane) {
  for (int lane : {0, 1}) {
    engine::Scenes::Start("Race1");
    while (InstantiateCars::inst->lane != lane) engine::Scenes::Start("Race1");
    Frame();
    float& remembered = lane == 0 ? CameraRotate::lastXDegLeft : CameraRotate::lastXDeg;
    EXPECT_FLOAT_EQ(Orbit().xDeg, lane == 0 ? -240 : -120);
    CameraRace::lastCameraView = 1;
    MyCameraRigScript::inst->SkipIntroAnimation();
    Orbit().xDeg = 50 + float(lane);
    Frames(2);
    EXPECT_FLOAT_EQ(remembered, 50 + float(lane));
  }
  EXPECT_FLOAT_EQ(CameraRotate::lastXDegLeft, 50) << "the other lane has its own";

  do engine::Scenes::Start("RaceSolo");
  while (InstantiateCars::inst->lane != 0);
  Frame();
  do TopPanelRace::inst->CameraAngle();
  while (CameraDrive::inst->cameraView != 1);
  EXPECT_FLOAT_EQ(Orbit().xDeg, 51) << "a solo challenge is always driven in the right lane";
}

TEST_F(WorldTest, SpotCamerasCircleAndZoomInTheViewWithoutPanels) {
  for (std::string kind : {"CameraCreateCar", "CameraHome", "CameraGarage"}) {
    Scene(R"(<object name="target"/><object name="target2"/><object name="Eye" behaviour=")" + kind +
          R"("/>)");
    GMS::cameraCheck = true;
    auto& eye = Find("Eye");
    for (auto [notches, distance] : {std::pair(100.f, 8.f), std::pair(-100.f, 3.6f)}) {
      Frame();
      engine::Input::FeedWheel({640, 360}, notches);
      Frame();
      EXPECT_NEAR(glm::length(eye.Position()), std::hypot(distance, 3.f), 0.01f) << kind;
    }
    float yaw = eye.LocalEuler().y;
    Seconds(2);
    EXPECT_NEAR(eye.LocalEuler().y - yaw, 2, 0.05f) << kind;
  }
}

TEST_F(WorldTest, SpotCamerasLookAtTheOpenSection) {
  BodyShop::open[BodyShop::kWheels] = GarageStage::open[CarPart::kEngine] = true;
  Scene(R"(<object name="Home" behaviour="CameraHome"/><object name="Garage" behaviour="CameraGarage"/>
           <object name="CameraSpawnPoint"/><object name="target"/><object name="target2"/>
           <object name="WheelFLPosition" position="1 0 2"/><object name="CameraWheelsPosition" position="4 0 2"/>
           <object name="EngineModel" position="0 0 -3"/><object name="EngineCameraPosition"/>)");
  GMS::bodyShop = true;
  Seconds(3);
  EXPECT_LT(glm::distance(Find("Home").Position(), Vec3(4, 0, 2)), 0.01f);
  EXPECT_NEAR(Find("Home").Forward().x, -1, 0.01f);
  EXPECT_NEAR(Find("Garage").Forward().z, -1, 0.01f);
}

TEST_F(WorldTest, APanelMakesItsEntranceOnceWhenItComesIntoView) {
  Scene(R"(<canvas><use template="UI/parts/Flashing" name="Panel" at="2000 100" size="200 100">
             <group name="Content" alpha="1" anchor="stretch"/></use></canvas>)");
  auto& content = Find<engine::CanvasGroup>("Content");
  Seconds(2);
  EXPECT_EQ(content.alpha, 0);
  Find("Panel").rectangle->anchoredPosition.x = -1500;
  for (int i = 0; i < 24 && Find("Panel").localScale.x == 1; ++i) Frame();
  Seconds(0.25f);
  EXPECT_NEAR(Find("Panel").localScale.x, 3, 0.01f) << "the flash has stretched";
  EXPECT_EQ(content.alpha, 0);
  Seconds(0.33f);
  EXPECT_NEAR(content.alpha, 0.5f, 0.05f);
  Seconds(1);
  EXPECT_EQ(content.alpha, 1);
  EXPECT_FALSE(Find<engine::Image>("Panel").enabled);
  Find("Panel").SetActive(false);
  Find("Panel").SetActive(true);
  Frame();
  EXPECT_EQ(content.alpha, 1);
}

TEST_F(WorldTest, CinematicCameraGoesRoundItsWaypointsUntilTheIntroIsOver) {
  Scene(R"(<object name="Eye" behaviour="CameraCinematic"/>
           <object name="wayPoints"><object position="3 0 0"/><object position="-3 0 0"/></object>)");
  Seconds(6);
  EXPECT_NEAR(Find("Eye").Position().x, 1, 0.05f) << "it turned a metre before the first";
  CameraRace::isAnimationFinish = true;
  Seconds(2);
  EXPECT_NEAR(Find("Eye").Position().x, 1, 0.05f);
}

// ---------------------------------------------------------------- blur

TEST_F(RaceCamerasTest, WhatIsAroundTheCarBlursWithSpeedAndCloseUp) {
  struct {
    float distance, yaw, speed;
    bool intro;
    float blur;
  } cases[] = {{4.5f, 0, 0, false, 0.02f},     {2, 0, 0, false, 0.04f},         {8, 0, 0, false, 0},
               {2, 0, 0, true, 0.04f * 0.25f}, {2, 90, 0, true, 0.04f * 1.25f}, {2, 90, 80, false, 0.075f},
               {2, 0, 200, false, 0.075f / 2}};
  Start();
  SkipIntro();
  auto& car = *CarControleScript::carScript;
  auto center = Player().Find("CarCenter");
  auto& eye = GMS::myMainCamera->object();
  auto& blur = Find<SpeedBlur>("CameraRig");
  for (auto& [distance, yaw, speed, intro, expected] : cases) {
    eye.SetRotation(engine::Euler({0, yaw, 0}));
    eye.SetPosition(center->Position() - eye.Forward() * distance);
    CameraMask::currentDot = std::cos(yaw * engine::kRadians);
    CameraRace::isAnimationFinish = !intro;
    car.carSpeed = speed, car.currentSpeed = speed / 3.6f;
    blur.LateFrame();
    CameraMask::inst->LateFrame();
    EXPECT_NEAR(CameraMask::inst->blurDistance, expected, 1e-4f) << distance << " " << yaw << " " << speed;
  }
  CameraMask::inst->StopMask();
  EXPECT_EQ(engine::ScreenEffect::Active<engine::Blur_8Samples>()->_BlurDistance, 0);
}

TEST_F(RaceCamerasTest, TheMaskIsDrawnForOneFrameWhenTheViewHasChanged) {
  Start();
  SkipIntro();
  auto& camera = Find<engine::Camera>("MaskCamera");
  auto center = Player().Find("CarCenter");
  auto& eye = GMS::myMainCamera->object();
  Find<engine::CameraRig>("CameraRig").SetEnabled(false);
  struct {
    float distance, yaw;
    int frames;
  } cases[] = {{20, 90, 1}, {20.2f, 90, 0}, {20.3f, 90, 1}, {20.3f, 92, 0}, {20.3f, 94, 1}};
  for (auto& [distance, yaw, frames] : cases) {
    eye.SetRotation(engine::Euler({0, yaw, 0}));
    eye.SetPosition(center->Position() - eye.Forward() * distance);
    static int drawn;
    drawn = 0;
    for (int i = 0; i < 3; ++i)
      engine::World::Step(1 / 60.f, [] { drawn += Find<engine::Camera>("MaskCamera").enabled; });
    EXPECT_EQ(drawn, frames) << distance << " " << yaw;
  }
  EXPECT_EQ(engine::ScreenEffect::Active<engine::Blur_8Samples>()->_Mask, camera.target);
  EXPECT_EQ(camera.target->height, 72);
  CameraMask::inst->StopMask();
  EXPECT_NE(engine::ScreenEffect::Active<engine::Blur_8Samples>()->_Mask, camera.target);
}

// ---------------------------------------------------------------- real screens

struct ScreenCamerasTest : WorldTest {
  static void Start(const std::string& scene) {
    engine::Scenes::Start(scene);
    Seconds(1.5f);
    Tap();  // It ends the intro.
    Seconds(3);
    GMS::cameraCheck = false;
  }
  static void Tap() { WorldTest::Tap({640, 300}); }
  static Object& Eye() { return GMS::myMainCamera->object(); }
  static bool IsInside(Object& car) {
    auto body = car.Find("CarBodyWithWheels/CarBody");
    auto box = body->Get<engine::MeshRenderer>()->mesh->Bounds();
    Vec3 eye = body->PointToLocal(Eye().Position());
    return glm::clamp(eye, box.min - 0.1f, box.max + 0.1f) == eye;
  }
  // Drags and zooms wildly, and checks every frame that the camera is where it may be.
  static void Thrash(const std::string& what, float halfWidth, float ceiling) {
    using engine::Input, engine::Random, engine::Touch;
    for (int stroke = 0; stroke < 16; ++stroke) {
      engine::Vec2 finger(640, 300), step(Random::Range(-40.f, 40.f), Random::Range(-25.f, 25.f));
      Input::FeedTouch(0, finger, Touch::kBegan);
      for (int i = 0; i < 40; ++i) {
        if (i > 0 && i < 20) Input::FeedTouch(0, finger += step, Touch::kMoved);
        if (i == 20) Input::FeedTouch(0, finger, Touch::kEnded);
        if (i == 21) Input::FeedPinch(stroke % 4 < 2 ? 3000 : -3000);
        Frame();
        Vec3 eye = Eye().Position();
        ASSERT_GT(eye.y, 0.1f) << what;
        ASSERT_FALSE(IsInside(*PlayerCar()) || (OpponentCar() && IsInside(*OpponentCar()))) << what;
        ASSERT_LT(std::abs(eye.x), halfWidth) << what;
        ASSERT_LT(eye.y, ceiling) << what;
      }
    }
  }
};

TEST_F(ScreenCamerasTest, NoDragOrZoomTakesACameraThroughAWallACeilingOrACar) {
  for (std::string scene : {"PlayerHome", "GarageStage1", "CreateCar", "BodyShop"}) {
    Start(scene);
    Thrash(scene, 8.6f, 4.6f);
    GMS::cameraCheck = true;
    Thrash(scene + " without panels", 8.6f, 4.6f);
  }
  CameraRace::lastCameraView = 1;
  for (std::string scene : {"Race2", "TestDrive"}) {
    Start(scene);
    Thrash(scene, 5.9f, 5.4f);
  }
  GMS::cameraCheck = true;
  Thrash("TestDrive without panels", 5.9f, 5.4f);
}

TEST_F(ScreenCamerasTest, TheViewWithoutPanelsTurnsSlowlyZoomsAndGivesTheOldViewBack) {
  for (std::string scene : {"CreateCar", "GarageStage1", "PlayerHome", "TestDrive"}) {
    Start(scene);
    auto& orbit = *CameraRotate::inst;
    orbit.rotateOnOff = 0, orbit.yDeg = 5;
    Seconds(2);
    float orbitYaw = orbit.xDeg, orbitDistance = orbit.desiredDistance;
    GMS::cameraCheck = true;
    Seconds(1);
    auto& camera = Find("PhotoCamera");
    float yaw = camera.LocalEuler().y;
    Seconds(2);
    EXPECT_NEAR(camera.LocalEuler().y - yaw, 2, 0.05f) << scene;
    for (auto [notches, distance] : {std::pair(-50.f, 8.f), std::pair(50.f, 3.6f)}) {
      engine::Input::FeedWheel({640, 300}, notches);
      Frames(2);
      EXPECT_NEAR(glm::distance(camera.Position(), PlayerCar()->Find("CarCenter")->Position()), distance,
                  0.05f)
          << scene;
    }
    EXPECT_LT(glm::distance(Eye().Position(), camera.Position()), 0.1f) << scene;
    GMS::cameraCheck = false;
    Frames(2);
    EXPECT_LT(glm::distance(Eye().Position(), orbit.object().Position()), 2.f) << scene;
    EXPECT_EQ(orbit.xDeg, orbitYaw) << scene;
    EXPECT_EQ(orbit.desiredDistance, orbitDistance) << scene;
  }
}

TEST_F(ScreenCamerasTest, AScreenOpensWithTheViewThatItsTabsLeadBackTo) {
  const std::pair<const char*, void (*)()> screens[] = {
      {"GarageStage1", [] { GarageTabMenu::inst->Main(CarPart::kTires); }},
      {"BodyShop", [] { BodyShopTabMenu::inst->Main(BodyShop::kSpoilers); }}};
  for (auto [scene, pressTab] : screens) {
    Start(scene);
    Seconds(6);
    Vec3 eye = Eye().Position();
    for (int press = 0; press < 2; ++press) pressTab(), Seconds(8);
    EXPECT_LT(glm::distance(Eye().Position(), eye), 0.05f) << scene;
  }
}

TEST_F(ScreenCamerasTest, TheViewGlidesToAPageThatOpens) {
  const std::pair<const char*, void (*)()> screens[] = {
      {"GarageStage1", [] { GarageTabMenu::inst->Main(CarPart::kEngine); }},
      {"CreateCar", [] { CreateCarTabMenu::inst->Main(CreateCar::kEngine); }}};
  for (auto [scene, pressTab] : screens) {
    Start(scene);
    Seconds(6);
    Vec3 eye = Eye().Position();
    pressTab();
    Frame();
    EXPECT_LT(glm::distance(Eye().Position(), eye), 0.3f) << scene;
  }
}

TEST_F(ScreenCamerasTest, TheTestDriveOpensWithTheCarAlwaysInView) {
  engine::Scenes::Start("TestDrive");
  Seconds(1);
  for (int after = 0; after < 30; after += CameraRace::isAnimationFinish) {
    Frame();
    ASSERT_TRUE(GMS::myMainCamera->Sees(PlayerCar()->Find("CarCenter")->Position(), Vec3(1)))
        << PlayerCar()->Position().z;
  }
}

TEST_F(ScreenCamerasTest, TheViewStandsStillBehindTheNotesOfAPausedTestDrive) {
  Start("TestDrive");
  float zoom = GMS::myMainCamera->zoom;
  TestDrive::inst->Pause();
  TestDrive::inst->OpenTestDriveNotes();
  Seconds(2);
  EXPECT_NEAR(GMS::myMainCamera->zoom, zoom, 0.2f);
}

TEST_F(ScreenCamerasTest, TheMapsChartKeepsItsZoomFromTheSecondVisitOn) {
  CameraMainMenu::pos.z = 900;
  Start("MainMenu");
  EXPECT_NEAR(Find("Map").localPosition.z, 334, 1);
  for (int i = 0; i < 60; ++i) engine::Input::FeedPinch(500), Frame();
  engine::Scenes::Start("MainMenu");
  EXPECT_NEAR(Find("Map").localPosition.z, 140, 1);
}

TEST_F(ScreenCamerasTest, TheHubTakesASnapshotAfterItsIntroAndOfEachCarThatIsChosen) {
  auto& snapshot = RenderTextureScript::myRenderTexture;
  engine::Scenes::Start("PlayerHome");
  Seconds(1);
  const std::function<void()> occasions[] = {[] { Seconds(12); }, [] { PlayerHome::inst->NextCar(); },
                                             [] { PlayerHome::inst->CarSelected(); }};
  for (auto& occasion : occasions) {
    snapshot = nullptr;
    occasion();
    Frames(3);
    EXPECT_TRUE(snapshot);
    EXPECT_FALSE(Find<engine::Camera>("CarPictures").enabled) << "it renders once";
  }
  auto mainCar = snapshot;
  PlayerHome::inst->NextCar();
  Frames(3);
  EXPECT_EQ(RenderTextureScript::mainCarTexture, mainCar) << "it stays beside the one on show";
  EXPECT_NE(snapshot, mainCar);
}

// ---------------------------------------------------------------- what the orbit camera is aimed at

// A car on its stage with named parts around it.
struct TargetTest : WorldTest {
  static void Stage(const std::string& target, const std::string& more = "") {
    Scene(R"(<object name="InstantiateCars" behaviour="InstantiateCars"/>
             <virtualcamera name="Orbit Main Camera" behaviour="CameraRotate )" +
          target + R"("/><object name="Target"/>)" + more);
    InstantiateCars::inst->playerCar = engine::Templates::Create("Cars/Car_5");
    Frame();
  }
  static Vec3 Aim() { return Find("Target").Position(); }
  static CameraRotate& Orbit() { return *CameraRotate::inst; }
};

TEST_F(TargetTest, GarageShowsTheNextKitAndElseTheWholePart) {
  struct {
    int part, browsed, top, installed;
    const char* shown;
  } cases[] = {{CarPart::kEngine, 3, 2, 2, "PropellerAssembly"},
               {CarPart::kEngine, 4, 2, 2, "EngineModelBoundingBox"},
               {CarPart::kEngine, 2, 2, 2, "EngineModelBoundingBox"},
               {CarPart::kTransmission, 7, 6, 6, "TransmissionBearings"},
               {CarPart::kTransmission, 6, 6, 6, "TransmissionBlock"},
               {CarPart::kNitro, 1, 0, 0, "NitroBottleL"},
               {CarPart::kTires, 1, 0, 0, "TireModel"}};
  std::string parts;
  for (size_t i = 0; i < std::size(cases); ++i)
    if (i != 2)
      parts += "<object name=\"" + std::string(cases[i].shown) + "\" position=\"" + std::to_string(i + 1) +
               " 0 0\"/>";
  Stage("CameraTargetGarage", parts);
  Find("TransmissionBlock").SetParent(&Object::Create("TransmissionModel"), true);
  GarageStage::inst = Object::Create("GarageStage").Add<GarageStage>();
  GarageStage::showTabMenu = true;
  GarageStage::showAll = false;
  for (auto& [part, browsed, top, installed, shown] : cases) {
    GarageStage::open = {};
    GarageStage::open[part] = true;
    GarageStage::inst->currentUpgrade[part] = browsed;
    auto& car = CarUpgrades::Of(GMS::carSelected);
    car.topUpgrade[part] = top, car.upgrade[part] = installed;
    CameraTargetGarage::inst->CamTarget();
    Seconds(4);
    EXPECT_NEAR(Aim().x, Find(shown).Position().x, 0.01f) << shown;
  }
}

TEST_F(TargetTest, GarageLeavesThePlayersOwnViewUntilAnotherPageOpens) {
  Stage("CameraTargetGarage");
  GarageStage::inst = Object::Create("GarageStage").Add<GarageStage>();
  auto open = [](int part) {
    GarageStage::open = {};
    GarageStage::open[part] = true;
    GarageStage::showTabMenu = true;
    GarageStage::showAll = false;
    CameraTargetGarage::inst->CamTarget();
  };
  open(CarPart::kEngine);
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 3);
  EXPECT_FLOAT_EQ(Orbit().targetOffset.y, 0.05f);
  Orbit().desiredDistance = 5;
  open(CarPart::kEngine);
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 5);
  GarageStage::showTabMenu = false;
  CameraTargetGarage::inst->CamTarget();
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 4.5f);
  open(CarPart::kEngine);
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 3);
}

TEST_F(TargetTest, AllPartsOfTheGarageShowTheWholeCar) {
  Stage("CameraTargetGarage", R"(<object name="EngineModelBoundingBox" position="0 0 -1"/>
                                 <object name="MainBoundingBox" position="0 0 2"/>)");
  GarageStage::inst = Object::Create("GarageStage").Add<GarageStage>();
  GarageStage::open = {};
  GarageStage::open[CarPart::kEngine] = GarageStage::showTabMenu = true;
  for (bool showsAll : {false, true, false}) {
    GarageStage::showAll = showsAll;
    CameraTargetGarage::inst->CamTarget();
    Seconds(4);
    EXPECT_NEAR(Aim().z, showsAll ? 2 : -1, 0.01f);
    EXPECT_FLOAT_EQ(Orbit().desiredDistance, showsAll ? 4.5f : 3);
  }
  GarageStage::showAll = true;
  CameraTargetGarage::inst->CamTarget();
  Orbit().desiredDistance = 5;
  CameraTargetGarage::inst->CamTarget();
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 5) << "browsing leaves the player's own view";
}

TEST_F(TargetTest, BodyShopAimsAtWhatIsStyledAndBacksUpForAPhoto) {
  Stage("CameraTargetBodyShop");
  auto& target = *CameraTargetBodyShop::inst;
  auto open = [&](BodyShop::Section section, PaintJob::Layer decals = PaintJob::kComplete) {
    BodyShop::open = {};
    BodyShop::open[section] = true;
    BodyShop::decals = decals;
    BodyShop::showTabMenu = true;
    target.CamTarget();
  };
  struct {
    BodyShop::Section section;
    PaintJob::Layer decals;
    float yaw, pitch, distance, yawLeast;
  } cases[] = {{BodyShop::kLogos, PaintJob::kComplete, -180, 90, 12.5f, -180},
               {BodyShop::kWheels, PaintJob::kComplete, 120, 0, 2, 45},
               {BodyShop::kLogos, PaintJob::kHood, -180, 80, 4.5f, -180},
               {BodyShop::kLogos, PaintJob::kSide, -90, 0, 6.5f, -135},
               {BodyShop::kSpoilers, PaintJob::kComplete, 55, 32, 3, -120},
               {BodyShop::kColors, PaintJob::kComplete, -145, 2, 6, -360}};
  for (auto& [section, decals, yaw, pitch, distance, yawLeast] : cases) {
    open(section, decals);
    EXPECT_FLOAT_EQ(Orbit().xDeg, yaw) << section << decals;
    EXPECT_FLOAT_EQ(Orbit().yDeg, pitch) << section << decals;
    EXPECT_FLOAT_EQ(Orbit().desiredDistance, distance) << section << decals;
    EXPECT_FLOAT_EQ(Orbit().xMinLimit, yawLeast) << section << decals;
    Orbit().xDeg = yaw + 20;
    target.CamTargetAnew();
    EXPECT_FLOAT_EQ(Orbit().xDeg, yaw) << section << decals;
  }
  open(BodyShop::kWheels);
  Orbit().xDeg = 100;
  GMS::cameraCheck = true;
  Frame();
  EXPECT_FLOAT_EQ(Orbit().xDeg, 100) << "it only backs off";
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 6);
  EXPECT_FLOAT_EQ(Orbit().xMinLimit, -360);
  GMS::cameraCheck = false;  // whoever ends it
  Frame();
  EXPECT_FLOAT_EQ(Orbit().xDeg, 120);
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 2);

  open(BodyShop::kColors);
  Orbit().xDeg = 10, Orbit().yDeg = 20;
  GMS::cameraCheck = true;
  Frame();
  Orbit().xDeg = 80, Orbit().yDeg = 30, Orbit().desiredDistance = 3;
  GMS::cameraCheck = false;
  Frame();
  EXPECT_FLOAT_EQ(Orbit().xDeg, 10) << "what the player turned for the photo ends with it";
  EXPECT_FLOAT_EQ(Orbit().yDeg, 20);
  EXPECT_FLOAT_EQ(Orbit().desiredDistance, 6);
}

TEST_F(TargetTest, BuilderBringsEachPageBackToItsView) {
  Stage("CameraTargetCreateCar", R"(<object name="Player1" position="0 0 3"/>)");
  CreateCar::showTabMenu = true;
  CreateCar::open[CreateCar::kChassis] = true;
  auto& target = *CameraTargetCreateCar::inst;
  target.CamTarget();
  EXPECT_FLOAT_EQ(Orbit().minDistance, 4);
  Orbit().xDeg = 0;
  target.CamTarget();
  EXPECT_FLOAT_EQ(Orbit().xDeg, -145);
  CreateCar::open = {};
  CreateCar::open[CreateCar::kDyno] = true;
  target.CamTarget();
  EXPECT_FLOAT_EQ(Orbit().yDeg, 90);
  EXPECT_FLOAT_EQ(Orbit().minDistance, 4) << "stays as it was";
  Seconds(4);
  EXPECT_NEAR(Aim().z, 3, 0.01f);
}

TEST_F(TargetTest, HubFollowsTheCarInShotsAndThenLetsThePlayerLook) {
  Stage("CameraTarget",
        R"(<object name="Hub" behaviour="PlayerHome"/><object name="StartPosition1" position="0 0 -25"/>
    <object name="Player1"/> <object name="DriveInShots">
      <object position="1 1 -18"/> <object position="2 1 -10"/> <object position="3 1 -4"/> <object position="4 1 3"/>
    </object>)");
  auto& car = *InstantiateCars::inst->playerCar;
  struct {
    float z, shot, cameraZ;
  } cases[] = {{-25, 1, -18}, {-19, 1, -18}, {-18, 2, -18}, {-10, 2, -18}, {-5, 3, -4}, {3.3f, 4, 3}};
  for (auto& [z, shot, cameraZ] : cases) {
    car.SetPosition({0, 0, z});
    Frame();
    EXPECT_FLOAT_EQ(Orbit().object().Position().x, shot) << z;
    EXPECT_NEAR(Orbit().object().Position().z, cameraZ, 0.1f) << "the second shot goes on with the first";
    EXPECT_FALSE(Orbit().activeAndEnabled());
  }
  car.SetPosition({0, 0, 3.4f});
  Frames(2);
  EXPECT_TRUE(PlayerHome::inst->isAnimationFinish);
  EXPECT_TRUE(Orbit().activeAndEnabled());
  EXPECT_EQ(Find("StartPosition1").Position(), Vec3(0)) << "the next cars stand on the stage";
  EXPECT_FLOAT_EQ(Orbit().xDeg, -145);

  car.SetPosition({0, 0, -15});
  PlayerHome::inst->isAnimationFinish = false;
  CameraTarget::inst->EndIntro();  // a tap
  car.SetPosition({0, 0, 3});
  Seconds(3);
  EXPECT_LT(glm::length(Aim() - car.Find("CarCenter")->Position()), 0.01f) << "it looks where the car is now";
}

// ---------------------------------------------------------------- quality

TEST(Quality, MeansLeaveTheFirstSamplesOutAndRoundToTheEvenSide) {
  Average average{2, 4};
  for (float sample : {900, 900, 30, 30, 31}) average.CaptureNumbers(sample);
  EXPECT_EQ(average.CalculateAverage(), 0) << "too few";
  average.CaptureNumbers(31);
  EXPECT_EQ(average.CalculateAverage(), 30);
  for (int i = 0; i < 100; ++i) average.CaptureNumbers(60);
  EXPECT_EQ(average.numbersCount, 50);
}

TEST_F(WorldTest, TwoRunsMoveTheQualityByOneRungAtTheNextLoading) {
  Scene(
      R"(<object name="GMS" behaviour="GMS"/><object name="Quality" behaviour="-MyAdaptiveQualityScript"/>)");
  auto& quality = *MyAdaptiveQualityScript::inst;
  struct {
    float first, second;
    int detail, shaders, engine;            // before
    int newDetail, newShaders, newEngine;   // and after
  } cases[] = {{28, 27, 5, 2, 3, 5, 3, 3},  // 27.5 rounds up to the even 28: enough
               {20, 20, 5, 3, 3, 4, 3, 3}, {20, 20, 4, 3, 3, 4, 2, 3}, {20, 20, 4, 0, 2, 4, 0, 1},
               {20, 20, 4, 0, 0, 3, 0, 0}, {20, 20, 3, 0, 0, 3, 0, 0}, {60, 60, 3, 0, 0, 4, 0, 0},
               {60, 60, 4, 0, 0, 4, 0, 1}, {60, 60, 4, 0, 2, 4, 1, 2}, {60, 60, 4, 3, 2, 5, 3, 2}};
  for (auto& c : cases) {
    GMS::detailQualityLevel = c.detail, GMS::tempQualityLevel = c.shaders;
    engine::Renderer::SetQuality(c.engine);
    quality.CheckList(c.first);
    quality.ResolveNewQuality();
    EXPECT_EQ(GMS::detailQualityLevel, c.detail) << "one run says nothing";
    quality.CheckList(c.second);
    quality.ResolveNewQuality();
    EXPECT_EQ(GMS::detailQualityLevel, c.newDetail) << c.first << " " << c.detail << c.shaders << c.engine;
    EXPECT_EQ(GMS::tempQualityLevel, c.newShaders) << c.first << " " << c.detail << c.shaders << c.engine;
    EXPECT_EQ(engine::Renderer::Quality(), c.newEngine)
        << c.first << " " << c.detail << c.shaders << c.engine;
  }
}
}  // namespace
