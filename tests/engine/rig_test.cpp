/*
 * Drives a CameraRig through a stepped world and checks the view it gives the main camera: who
 * leads, how blends run, damping, paths, shared targets and cutscenes. The fixture holds the main
 * camera with its rig, and tests place virtual cameras around it. A change of priority or activity
 * shows in the view only after World::Step, so checks follow a step. The damping and path tests
 * call Update on a virtual camera directly and don't need the rig.
 */
#include "engine/graphics/rig.h"

#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/graphics/camera.h"

using namespace engine;

namespace {
struct RigTest : testing::Test {
  Object& main = Object::Create("Main Camera");
  Camera& lens = main.Add<Camera>();
  CameraRig& rig = main.Add<CameraRig>();

  VirtualCamera& Put(const char* name, Vec3 at, int priority = 10) {
    auto& o = Object::Create(name);
    o.localPosition = at;
    auto& c = o.Add<VirtualCamera>();
    c.priority = priority;
    return c;
  }
  // Stopping half a step early keeps summed rounding errors from adding or losing a step:
  // Pass(0.5f) makes 30 steps of 1/60.
  void Pass(float seconds, float step = 1 / 60.f) {
    for (float t = 0; t < seconds - step / 2; t += step) World::Step(step);
  }
};

TEST_F(RigTest, HighestPriorityLeadsAndAmongEqualsTheLastSwitchedOn) {
  auto& a = Put("a", {1, 0, 0});
  auto& b = Put("b", {2, 0, 0});
  auto& c = Put("c", {3, 0, 0}, 5);
  b.object().SetActive(false);
  World::Step(0.01f);
  EXPECT_EQ(rig.Leading(), &a);
  b.object().SetActive(true);
  World::Step(0.01f);
  EXPECT_EQ(rig.Leading(), &b);
  a.object().SetActive(false);
  a.object().SetActive(true);  // off and on within a frame changes nothing that anyone saw
  World::Step(0.01f);
  EXPECT_EQ(rig.Leading(), &b);
  c.priority = 20;
  World::Step(0.01f);
  EXPECT_EQ(rig.Leading(), &c);
}

TEST_F(RigTest, BlendsStartWhereTheViewIsAlsoWhenOneIsCutShort) {
  auto& a = Put("a", {0, 0, 0});
  a.fieldOfView = 30;
  World::Step(0.1f);
  EXPECT_FALSE(rig.isBlending);
  auto& b = Put("b", {10, 0, 0}, 11);
  b.fieldOfView = 50;
  float last = main.Position().x, largest = 0;
  auto follow = [&](float seconds) {
    for (int i = 0; i < int(seconds * 60); ++i) {
      World::Step(1 / 60.f);
      largest = std::max(largest, std::abs(main.Position().x - last));
      last = main.Position().x;
    }
  };
  // Half a second is half of the blend: x is 5 between 0 and 10, and the field of view is 40
  // between 30 and 50.
  follow(0.5f);
  EXPECT_NEAR(main.Position().x, 5, 0.3f);
  EXPECT_NEAR(lens.fieldOfView, 40, 0.6f);
  EXPECT_TRUE(rig.isBlending);
  b.object().SetActive(false);  // back before it has arrived
  follow(1.2f);
  EXPECT_NEAR(main.Position().x, 0, 1e-4f);
  EXPECT_FALSE(rig.isBlending);
  // An even move of 10 in a second is 0.17 a step, and easing makes the middle faster. Starting
  // the way back from b's place instead of the current view would show as a leap of about 5.
  EXPECT_LT(largest, 0.45f) << "the view jumped";
}

TEST_F(RigTest, CustomBlendsAndCuts) {
  rig.blends = {{"a", "b", 2, CameraRig::kLinear, {}}};
  Put("a", {0, 0, 0});
  World::Step(0.1f);
  auto& b = Put("b", {10, 0, 0}, 11);
  // A step of no length lets the rig notice b first, so that Pass(1) is exactly half of the two
  // seconds and x is 5.
  World::Step(0);
  Pass(1);
  EXPECT_NEAR(main.Position().x, 5, 0.1f);
  Clock::timeScale = 0;
  auto& paused = Put("paused", {15, 0, 0}, 12);
  World::Step(0.01f);
  EXPECT_NEAR(main.Position().x, 15, 1e-4f) << "in a pause, a blend would hold the old view";
  Clock::timeScale = 1;
  paused.object().DestroyNow();
  auto& c = Put("c", {20, 0, 0}, 12);
  c.blendSeconds = 0;
  World::Step(0.01f);
  EXPECT_NEAR(main.Position().x, 20, 1e-4f);
  b.object().DestroyNow();
  c.object().DestroyNow();  // the one that leads is gone: back to the other from its last place
  World::Step(0.01f);
  EXPECT_GT(main.Position().x, 19);
  Pass(1.1f);
  EXPECT_NEAR(main.Position().x, 0, 1e-4f);
}

TEST_F(RigTest, DampingIsTheSameAtAnyFrameRate) {
  auto& target = Object::Create("target");
  auto& c = Put("c", {0, 0, 0});
  c.follow = target;
  c.followOffset = {0, 0, 0};
  c.followDamping = {0.5f, 0.5f, 0.5f};
  auto after = [&](float step) {
    target.localPosition = {0, 0, 0};
    c.Snap();
    c.Update(0.01f);
    target.localPosition.x = 3;  // a jump aside, then 50 m/s ahead
    c.Update(1e-6f);
    // Rounding matters, as 1 / step may come out just below a whole number and the cast would then
    // drop a step.
    for (int i = 0; i < int(std::round(1 / step)); ++i) {
      target.localPosition.z += 50 * step;
      c.Update(step);
    }
    return c.position;
  };
  Vec3 fast = after(1 / 120.f), slow = after(1 / 10.f);
  EXPECT_NEAR(fast.z, slow.z, 0.02f);
  EXPECT_NEAR(fast.x, slow.x, 0.002f);
  // The lag is 50 * 0.5 / 4.605, about 5.43, so z ends near 44.57 after a second.
  EXPECT_NEAR(fast.z, 50 - 50 * 0.5f / 4.605f, 0.1f);  // lags by a fixed way
}

TEST_F(RigTest, PathsAreSmoothHitTheirPlacesAndFollowAMirroredParent) {
  auto& parent = Object::Create("path");
  auto& c = Object::Create("camera", &parent).Add<VirtualCamera>();
  c.path =
      std::make_shared<std::vector<Vec3>>(std::vector<Vec3>{{0, 0, 0}, {4, 1, 10}, {4, 1, 30}, {0, 0, 40}});
  auto at = [&](float p) {
    c.pathPosition = p;
    c.Update(0.01f);
    return c.position;
  };
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(glm::length(at(float(i)) - (*c.path)[i]), 0, 1e-4f);
  EXPECT_EQ(c.PathMaximum(), 3);
  // The straight lines between the points measure 10.82 + 20 + 10.82 = 41.63; the curve is
  // slightly longer.
  EXPECT_NEAR(c.PathLength(), 41.8f, 0.5f);
  // The second difference is nearly zero on a smooth curve. Straight lines would give about 0.11
  // at the corner p = 1. The bounds keep the neighbours within the path.
  for (float p = 0.02f; p < 2.99f; p += 0.01f)
    EXPECT_LT(glm::length(at(p + 0.01f) - 2.f * at(p) + at(p - 0.01f)), 0.01f) << "a corner at " << p;
  parent.localScale.x = -1;
  parent.localPosition.z = 100;
  EXPECT_NEAR(glm::length(at(1) - Vec3(-4, 1, 110)), 0, 1e-4f);
  // A position past the end is held at the last point: z is 40 + 100.
  EXPECT_NEAR(at(99).z, 140, 1e-4f);
}

TEST_F(RigTest, KeepsInViewWhatBothCamerasLookAt) {
  auto& car = Object::Create("car");
  auto& a = Put("a", {5, 1, -5});
  auto& b = Put("b", {-5, 1, -5}, 9);
  a.lookAt = b.lookAt = car;
  World::Step(0.1f);
  b.priority = 11;
  for (int i = 0; i < 70; ++i) {
    World::Step(1 / 60.f);
    ASSERT_GT(glm::dot(main.Forward(), glm::normalize(car.Position() - main.Position())), 0.9999f);
  }
}

TEST_F(RigTest, TurnsAroundWhatBothLookAtAndStaysBetweenTheWalls) {
  auto& car = Object::Create("car");
  auto& front = Put("front", {0, 1, 6});
  auto& rear = Put("rear", {0.1f, 1, -8}, 9);
  front.lookAt = rear.lookAt = car;
  World::Step(0.1f);
  rear.priority = 11;
  // The straight way between the two would pass about 1 from the car. The nearer camera is 6.08
  // away, so the view has to swing out sideways to stay beyond 5.9.
  float nearest = 8, widest = 0;
  for (int i = 0; i < 70; ++i) {
    World::Step(1 / 60.f);
    nearest = std::min(nearest, glm::length(main.Position()));
    widest = std::max(widest, std::abs(main.Position().x));
  }
  EXPECT_GT(nearest, 5.9f) << "not through the car";
  EXPECT_GT(widest, 5);

  rig.halfWidth = 4;
  rear.object().localPosition = {8, 1, -8};
  rear.fieldOfView = 30;
  World::Step(1 / 60.f);
  World::Step(1 / 60.f);
  EXPECT_NEAR(main.Position().x, 4, 0.05f);
  EXPECT_GT(glm::dot(main.Forward(), glm::normalize(car.Position() - main.Position())), 0.999f);
  // Held at x = 4 instead of 8, the view is 9 from the car instead of 11.4, so the angle must
  // widen.
  EXPECT_GT(lens.fieldOfView, 30) << "what it looks at keeps its size";
}

TEST_F(RigTest, CutsceneShowsItsShotsInTurnAndOnlyThen) {
  Put("race", {0, 0, 0}, 50);
  auto& scene = Object::Create("scene").Add<Cutscene>();
  auto& one = Put("one", {1, 0, 0});
  auto& two = Put("two", {2, 0, 0});
  one.blendSeconds = two.blendSeconds = 0;
  two.path = std::make_shared<std::vector<Vec3>>(std::vector<Vec3>{{2, 0, 0}, {2, 0, 10}});
  // The second shot starts at 1 and runs its path from 0 to 1 until the scene ends at 2. At 1.5 it
  // is halfway, which is z = 5.
  scene.shots = {{0, one}, {1, two, 0, 1}};
  scene.duration = 2;
  scene.Stop();
  World::Step(0.01f);
  EXPECT_FLOAT_EQ(main.Position().x, 0);
  scene.Play();
  Pass(0.5f);
  EXPECT_FLOAT_EQ(main.Position().x, 1);
  Pass(1);
  EXPECT_FLOAT_EQ(main.Position().x, 2);
  EXPECT_NEAR(main.Position().z, 5, 0.3f);
  Pass(1);
  EXPECT_FALSE(scene.isPlaying);
  EXPECT_FLOAT_EQ(main.Position().x, 2) << "the last shot stays";
  // The end of playing doesn't give the view back to the race camera, but switching off the
  // scene's object does, with a blend.
  scene.object().SetActive(false);
  Pass(1.1f);
  EXPECT_NEAR(main.Position().x, 0, 1e-4f);
}
}  // namespace
