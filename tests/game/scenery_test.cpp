/*
 * Plays the game's scenery in a test world and checks what a player would see of it. Tests load a
 * strip or a race, let frames or seconds of game time pass, then look up objects by name and read
 * their positions, materials and clocks. The tests about pictures open an off-screen renderer,
 * skip themselves if that fails, and compare the bytes read back between two states of a scene or
 * between quality levels. Where the speed of the car matters, it is set first and then a single
 * behaviour gets its frame by hand, as a frame of the whole world could change the speed.
 */
#include "game/models/scenery.h"

#include <climits>
#include <pugixml.hpp>
#include <set>

#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/renderer.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/models/pieces.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/presentation/scenery/crowd.h"
#include "game/presentation/scenery/props.h"
#include "game/race/race.h"
#include "game/race/results/results_screen.h"
#include "game/state/gms.h"
#include "tests/support/world.h"

using namespace engine;
using namespace game;

namespace {
struct SceneryTest : WorldTest {
  static void Strip(int number) {
    Scene(R"(<object name="Runner"/><use template="Strips/Strip)" + std::to_string(number) + "\"/>");
    Frame();
  }
  // The six seconds have to outlast the camera's opening animation. ASSERT_TRUE returns from this
  // helper and not from the test that called it, so that test still runs on after a failure here.
  static void StartRace(const char* scene) {
    Scenes::Start(scene);
    Seconds(6);
    ASSERT_TRUE(CameraRace::isAnimationFinish);
  }
  // One frame of a behaviour alone, so that the car keeps the speed that the test gives it.
  static void FrameOf(Object& object) { object.Get<Behaviour>()->Frame(); }
  // The same speed is kept in km/h and in m/s, and the two must agree: 150 is stored as 150 and as
  // 41.67. Follow it with FrameOf rather than Frame.
  static void Drive(float kmh) {
    auto& car = *PlayerModel();
    car.carSpeed = kmh, car.currentSpeed = kmh / 3.6f;
    car.canCheckForSpeedRecord = true;
  }
};

TEST_F(SceneryTest, EveryPropStandsOnItsStripAndMoves) {
  const std::pair<int, std::vector<std::string>> strips[] = {{1, {"Radar", "Walker", "Windsock"}},
                                                             {2, {"Rotor"}},
                                                             {3, {"Boat", "Ship"}},
                                                             {7, {"Tube", "Arrow", "Monorail"}}};
  for (auto& [number, props] : strips) {
    Strip(number);
    for (auto& name : props) {
      // A prop counts as moving if its world matrix changes or if its renderer has been given
      // another mesh.
      auto state = [&] { return std::pair(Find(name).ToWorld(), Find<MeshRenderer>(name).mesh); };
      auto before = state();
      Seconds(0.3f);
      EXPECT_TRUE(state() != before) << name;
      auto box = before.second->Bounds();
      EXPECT_GT(glm::distance(box.min, box.max), 1) << name << " would be culled as a speck";
    }
  }
  // Strip 7 comes last in the loop, so its Tube is still loaded here. The expected green is 0.63 *
  // 2.6 = 1.638, so the material has to accept values above 1.
  EXPECT_NEAR(Find<MeshRenderer>("Tube").materials[0]->colors["_Color"].g, 0.63f * 2.6f, 1e-4f);
}

TEST_F(SceneryTest, AWireInTheDistanceIsUnbroken) {
  if (!Renderer::Open(Renderer::kOffscreen, 320, 180)) GTEST_SKIP() << "no off-screen pictures here";
  Scene(R"(<camera tag="MainCamera"/><object name="Wires"/>)");
  Frame();
  auto look = [](int quality) {
    Renderer::SetQuality(quality);
    Renderer::Draw();
    return Renderer::ReadBack();
  };
  Picture before[3];
  // The view without the wire is kept for each quality, because a picture can be compared fairly
  // only with one drawn at the same level.
  for (int quality : {0, 1, 2}) before[quality] = look(quality);
  Scenery wires(Find("Wires"), 1e6f, 1);
  wires.Paint("wire", Color(), 1);
  wires.Beam({-60, -6, 40}, {60, 6, 40}, 0.08f);  // a third of a pixel
  wires.Finish();
  for (int quality : {0, 1, 2}) {
    auto after = look(quality);
    int gaps = 0;
    // The beam runs from side to side, so each column of the picture needs a pixel whose green has
    // risen by at least 6. A column whose best rise is 5 is a gap.
    for (int x = 0; x < after.width; ++x) {
      int most = 0;
      for (int y = 0; y < after.height; ++y) {
        // A pixel takes four bytes, with green second: column 10 of row 2 is at (2 * 320 + 10) * 4
        // + 1 = 2601. The subtraction below is done in int, so a pixel that got darker gives a
        // negative number and does not wrap round.
        size_t green = size_t(y * after.width + x) * 4 + 1;
        most = std::max(most, after.pixels[green] - before[quality].pixels[green]);
      }
      gaps += most < 6;
    }
    EXPECT_EQ(gaps, 0) << quality;
  }
  Renderer::Close();
}

TEST_F(SceneryTest, ANameInTheDistanceDoesNotFlicker) {
  if (!Renderer::Open(Renderer::kOffscreen, 320, 180)) GTEST_SKIP() << "no off-screen pictures here";
  Scene(R"(<camera tag="MainCamera"/><object name="Sign"/>)");
  Scenery sign(Find("Sign"), 1e6f, 1);
  sign.Paint("panel", Color(), 1);
  sign.Write("HOLESHOT", {-4, 0, 60}, {1, 0, 0}, {0, 1, 0}, 1);  // three pixels high
  sign.Finish();
  auto light = [](float x) {
    Find("Sign").localPosition.x = x;
    Renderer::Draw();
    auto picture = Renderer::ReadBack();
    int sum = 0;
    for (int y = 75; y < 95; ++y)
      for (int x = 140; x < 180; ++x) sum += picture.pixels[size_t(y * picture.width + x) * 4 + 1];
    return sum;
  };
  Renderer::SetQuality(0);
  // At 1000 units to the side the sign is out of the picture, so this first sum is the background
  // alone and can be taken off the others.
  int none = light(1000), least = INT_MAX, most = 0;
  // One unit is about three pixels here, so a step of 0.03 is roughly a tenth of a pixel. The
  // letters thus pass through many positions between two pixels, where thin strokes could vanish
  // or flare up.
  for (int i = 0; i < 20; ++i) {
    int shine = light(float(i) * 0.03f) - none;
    least = std::min(least, shine), most = std::max(most, shine);
  }
  EXPECT_GT(least, 500);
  EXPECT_LT(most, least * 1.25f);
  Renderer::Close();
}

TEST_F(SceneryTest, ACarIsDarkerInTheShadeAndKeepsItsColourInTheEveningSun) {
  if (!Renderer::Open(Renderer::kOffscreen, 320, 180)) GTEST_SKIP() << "no off-screen pictures here";
  // Builds the scene afresh and returns one pixel just below the centre, where the car's box is.
  // The house is 2 wide: 5 puts it at x 5 to 7, between the car and the sun, and -9 puts it at x
  // -9 to -7, on the side away from the sun.
  auto look = [](float house, int quality) {
    Scene(R"(<camera tag="MainCamera" position="0 1 -4"/><object name="Car"/><object name="House"/>)");
    Find("Car").Add<Surroundings>().mood = "country";  // The sun is low, to the right behind the camera.
    auto build = [](const char* name, const char* material, Vec3 from, Vec3 to) {
      Scenery scenery(Find(name), 1e6f, 1);
      scenery.Paint(material, Color(0.02f, 0.38f, 0.57f), 1);  // turquoise
      scenery.Box(from, to);
      scenery.Finish();
    };
    build("Car", "plate", {-1, 0, 0}, {1, 1.5f, 2});
    build("House", "wall", {house, 0, -9}, {house + 2, 8, 5});
    Frame();
    Renderer::SetQuality(quality);
    Renderer::Draw();
    auto picture = Renderer::ReadBack();
    auto* pixel = &picture.pixels[size_t(100 * picture.width + 160) * 4];
    return glm::ivec3(pixel[0], pixel[1], pixel[2]);
  };
  for (int quality : {0, 1, 3}) {
    auto sun = look(-9, quality), shade = look(5, quality);
    EXPECT_GT(sun.b, sun.g) << quality;
    if (quality == 0)
      EXPECT_EQ(shade, sun) << "without shadows";
    else
      EXPECT_LT(shade.g, sun.g * 0.85f) << quality;
  }
  Renderer::Close();
}

TEST_F(SceneryTest, TheRoadHasAboutTheSameColourInEveryQuality) {
  if (!Renderer::Open(Renderer::kOffscreen, 320, 180)) GTEST_SKIP() << "no off-screen pictures here";
  for (int strip : {1, 2, 4, 5}) {  // The dry ones; wet asphalt mirrors more in higher qualities.
    Scene("<camera tag=\"MainCamera\" position=\"0 1.3 200\"/><use template=\"Strips/Strip" +
          std::to_string(strip) + "\"/>");
    Frame();
    // Averages a patch of 14 rows and 40 columns. Each of its 560 pixels adds a 560th of its
    // value, so the result stays between 0 and 255 and a difference of 5 is about 2 percent.
    auto road = [](Renderer::ShaderTier tier) {
      Renderer::SetShaderTier(tier);
      Renderer::Draw();
      auto picture = Renderer::ReadBack();
      Vec3 sum(0);
      for (int y = 96; y < 110; ++y)
        for (int x = 140; x < 180; ++x)
          for (int i = 0; i < 3; ++i) sum[i] += picture.pixels[size_t(y * picture.width + x) * 4 + i] / 560.f;
      return sum;
    };
    Vec3 best = road(Renderer::kStandard);
    for (auto tier : {Renderer::kDiffuse, Renderer::kBump}) {
      Vec3 other = road(tier);
      for (int i = 0; i < 3; ++i) EXPECT_NEAR(other[i], best[i], 5) << strip << " " << tier << " " << i;
    }
  }
  Renderer::Close();
}

TEST_F(SceneryTest, PeopleStandAroundAHouseAndNotInItNorInEachOther) {
  pugi::xml_document plan;
  // The last three numbers of the box are sizes, not a corner: from x 2 and z -5, a width of 4 and
  // a depth of 9 reach x 6 and z 4. The house takes 36 of the 144 square units given to the
  // people.
  plan.load_string(R"(<strip><people x="0 8" z="-9 9" count="60"/><box x="2" z="-5" to="4 2 9"/></strip>)");
  Scenery scenery(Object::Create("Strip"), 1e6f, 1);
  BuildPieces(scenery, *plan.begin());
  auto mesh = scenery.TakeMesh();
  std::vector<Vec2> people;
  for (auto& part : mesh->parts)
    for (uint32_t i = part.first; i < part.first + part.count; ++i) {
      Vec3 at = mesh->vertices[mesh->indices[i]].position;
      // The 0.01 on each side lets wall corners that lie exactly on the edge count as inside
      // despite rounding.
      bool isInside = at.x > 1.99f && at.x < 6.01f && at.z > -5.01f && at.z < 4.01f;
      EXPECT_EQ(isInside, part.material == "wall") << part.material << " at " << at.x << ", " << at.z;
      // Each ground position is kept once. The distance check further down therefore also needs
      // the vertices of one figure to share a single x and z, or that figure would be taken for
      // several people.
      if (part.material != "wall" && !std::ranges::count(people, Vec2(at.x, at.z)))
        people.push_back({at.x, at.z});
    }
  EXPECT_GT(people.size(), 40u);
  for (auto& one : people)
    for (auto& other : people)
      EXPECT_TRUE(&one == &other || glm::distance(one, other) > 0.55f) << one.x << ", " << one.y;
}

TEST_F(SceneryTest, WalkersAndTrafficComeRoundAgain) {
  Strip(7);
  auto &walker = Find("Walker"), &train = Find("Monorail");
  float start = walker.Position().z;
  Frames(220, 0.1f);
  // 22 seconds at 0.9 units per second make 19.8. After three more frames it would be 20.07, yet
  // the walker must be within 0.1 of its start, which fits a round of 20 units.
  EXPECT_NEAR(walker.Position().z - start, 19.8f, 0.05f);
  Frames(3, 0.1f);
  EXPECT_NEAR(walker.Position().z, start, 0.1f);

  Find("Runner").localPosition.z = 900;
  Frame();
  EXPECT_NEAR(train.Position().z, 900 + 225, 26);
  EXPECT_TRUE(train.Position().x == -9.7f || train.Position().x == -14.9f);

  GMS::qualityLevel = 0;
  Strip(7);
  EXPECT_FALSE(Object::FindByName("Walker"));
}

TEST_F(SceneryTest, ScreensChangeTheirPictures) {
  Strip(5);
  auto& tv = Find<MeshRenderer>("TV").materials[0]->vectors["_EmissionMap_ST"];
  auto &flag = Find<Image>("FlagFlipbook").material->floats,
       &chevrons = Find<Image>("ChevronPanner").material->floats;
  // Runs on to frame 130, so the count must still be below that here. From frame 100 that is 30
  // frames, or 0.5 seconds at 60 a second, and the tolerance is just under two frames.
  Frames(130 - int(Clock::frameCount));
  EXPECT_NEAR(chevrons["_Speed"], 0.5f, 0.03f) << "half a second into the pass of frame 100";
  EXPECT_GT(flag["_SpriteIndex"], 0);
  EXPECT_EQ(tv.w, 0);
  Seconds(4);
  EXPECT_EQ(tv.w, 0.5f);
}

TEST_F(SceneryTest, OnlyCrowdsNearTheCarAndInViewCheer) {
  StartRace("Race5");
  std::set<std::string> cheering;
  for (int i = 0; i < 60; ++i) {
    Frames(30);
    for (auto* block : Find("Strip").Find("Crowd")->Children())
      if (block->Get<CrowdAnimator>()->IsPlaying()) cheering.insert(block->name);
  }
  EXPECT_TRUE(cheering.contains("Sitting1")) << "24 to 48 m ahead";
  EXPECT_FALSE(cheering.contains("Sitting3"));
  // About 36 seconds have passed, six of them in StartRace, so this clock must have run nearly all
  // the time.
  EXPECT_TRUE(Find<CrowdAnimator>("Fans").clock > 30);

  GMS::qualityLevel = 0;
  StartRace("Race5");
  EXPECT_LT(Find<CrowdAnimator>("Sitting1").clock, 0.1f);
}

TEST_F(SceneryTest, TheStartLightsGoAndParkedCarsMakeWay) {
  StartRace("Race2");
  Race::inst->StartRace();
  Seconds(1);
  EXPECT_TRUE(Object::FindByName("Tree"));
  Seconds(8);
  EXPECT_FALSE(Object::FindByName("Tree"));

  // The first and the last case differ in the dot alone: with the camera at x 5, a dot of 0.5
  // hides the right row, while 0.9 leaves both rows in view. The middle case mirrors the first and
  // hides the left row.
  struct {
    float cameraX, dot;
    bool left, right;
  } cases[] = {{5, 0.5f, true, false}, {-5, -0.89f, false, true}, {5, 0.9f, true, true}};
  for (auto& c : cases) {
    SpeedBlur::isBlurring = true;
    CameraMask::currentDot = c.dot;
    GMS::myMainCamera->object().SetPosition({c.cameraX, 1, 0});
    static_cast<Behaviour&>(Find<CarsParked>("Strip")).Frame();
    EXPECT_EQ(IsShown("leftSideCars"), c.left) << c.dot;
    EXPECT_EQ(IsShown("rightSideCars"), c.right) << c.dot;
  }
}

TEST_F(SceneryTest, RainReachesTheLensButNotUnderTheRoofOrInTheNextScene) {
  Scene(R"(<camera name="Main Camera" tag="MainCamera"/><use template="Strips/Strip3"/>)");
  Seconds(1);
  EXPECT_GT(ScreenEffect::Active<Rain>()->wetness, 0);
  for (auto [z, isWet] : {std::pair{400.f, false}, {800.f, true}}) {
    Find("Main Camera").localPosition.z = z;
    Seconds(1);
    EXPECT_EQ(ScreenEffect::Active<Rain>()->wetness > 0, isWet) << z;
  }
  // Ten units within one frame would be 600 units per second if it were taken for motion.
  Find("Main Camera").localPosition.x += 10;
  Frame();
  EXPECT_NEAR(Find<Particles>("Rain(Clone)").speed, 11, 0.1f) << "a cut to another shot is no gust";
  Scene("");
  EXPECT_FALSE(ScreenEffect::Active<Rain>());
}

TEST_F(SceneryTest, ReflectionsStreamOnlyDuringTheRun) {
  StartRace("Race2");
  auto& probe = Find<ReflectionProbe>("CarProbe");
  EXPECT_EQ(probe.subject, PlayerCar());
  EXPECT_EQ(probe.customBakedTexture, ReflectionProbe::kOwnCubeMap);
  // With ten maps, the expected 5, 0, 5 fit a step of five per frame that wraps round: 5 + 5 = 10
  // becomes 0.
  probe.cubeMaps = 10;
  Drive(150);
  for (int expected : {5, 0, 5}) {
    FrameOf(probe.object());
    EXPECT_EQ(probe.customBakedTexture, expected);
  }
  ResultsScreen::resultIsOn = true;
  FrameOf(probe.object());
  EXPECT_EQ(probe.customBakedTexture, ReflectionProbe::kOwnCubeMap);

  auto& timed = Object::Create("Timed");
  timed.Add<ReflectionProbe>().cubeMaps = 4;
  timed.Attach(BehaviourClass::All().at("ReflectionProbeRefreshTimer").make());
  timed.Get<Behaviour>()->Started();
  EXPECT_EQ(timed.Get<ReflectionProbe>()->customBakedTexture, 1);
}

TEST_F(SceneryTest, LampsTrailAndLightsOfTheCarFollowSceneAndSpeed) {
  // Race2 must stay last, because the rest of the test works on the car of the scene that this
  // loop leaves loaded.
  for (auto [scene, glow] : {std::pair{"Race4", 0.2f}, {"Race2", 1.f}}) {
    StartRace(scene);
    EXPECT_EQ(Material::Named("tail")->floats["_OverallLightIntensity"], glow) << scene;
  }
  EXPECT_EQ(Find("CarLight").Parent(), PlayerCar().Get());

  auto& trails = *PlayerCar()->Find("CarBodyWithWheels/CarBody/Trails");
  auto& trail = *trails.GetInChildren<MeshRenderer>();
  EXPECT_FALSE(trail.enabled);
  // 100 km/h is 27.78 m/s, and 27.78 / 40 gives 0.694. 250 km/h would give 1.74 and is held at 1.
  // At 2 km/h the same sum would give 0.014, but 1 is expected, so the length does not simply
  // shrink with the speed.
  for (auto [speed, length] : {std::pair{100.f, 0.694f}, {250.f, 1.f}, {2.f, 1.f}}) {
    Drive(speed);
    FrameOf(trails);
    EXPECT_TRUE(trail.enabled);
    EXPECT_NEAR(trail.materials[0]->floats["_TrailLenght"], length, 0.001f) << speed;
  }

  Drive(100);
  auto& lights = Find("SpecularLights");
  FrameOf(lights);
  float before = lights.Children()[0]->localPosition.z;
  FrameOf(lights);
  EXPECT_LT(lights.Children()[0]->localPosition.z, before - 0.1f);
}
}  // namespace
