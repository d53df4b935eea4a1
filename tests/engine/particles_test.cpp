/*
 * Runs particle effects and trails through simulated time and checks how many particles live and
 * where they are. Make and Pass set up an effect and step the world, and Count or the batches from
 * Sprites::Collect show the outcome. In those batches six vertices make one particle or one piece
 * of trail.
 */
#include "engine/graphics/particles.h"

#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/graphics/sprites.h"

using namespace engine;

namespace {
Particles& Make(const char* name = "effect", Object* parent = nullptr) {
  auto& p = Object::Create(name, parent).Add<Particles>();
  p.variation = 0;
  return p;
}

void Pass(float seconds, float step = 1 / 60.f) {
  // Stopping half a step early keeps rounding in the sum from adding a step: half a second at 1 /
  // 60 is 30 steps.
  for (float t = 0; t < seconds - step / 2; t += step) World::Step(step);
}

TEST(Particles, AsManyAtAnyFrameRateAndNeverAboveTheLimit) {
  for (float step : {1 / 120.f, 1 / 60.f, 1 / 7.f}) {
    auto& p = Make();
    p.rate = 50, p.lifetime = 1;
    Pass(3, step);
    // A rate of 50 with a life of one second keeps about 50 alive. The margin of 8 allows for the
    // longest step, which brings about 7 at once.
    EXPECT_NEAR(p.Count(), 50, 8) << step;
    p.limit = 20;
    p.Play();
    Pass(1, step);
    p.Emit(500);
    EXPECT_EQ(p.Count(), 20);
    p.object().DestroyNow();
  }
}

TEST(Particles, AFastCarLeavesAnEvenTrail) {
  auto& p = Make();
  p.rate = 0, p.rateOverDistance = 2, p.speed = 0, p.lifetime = 10;
  // This step comes before the first move, so the distance is counted from the starting place.
  World::Step(0.05f);
  for (int i = 0; i < 20; ++i) {
    p.object().localPosition.z += 4;  // 80 m/s
    World::Step(0.05f);
  }
  std::vector<float> places;
  for (auto& batch : Sprites::Collect())
    for (size_t i = 0; i < batch.vertices.size(); i += 6) places.push_back(batch.vertices[i].position.z);
  std::sort(places.begin(), places.end());
  // 20 moves of 4 m at 2 particles a metre make 160. Each step has to spread its 8 along the way,
  // or they would lie in heaps 4 m apart.
  ASSERT_NEAR(float(places.size()), 160, 2);
  for (size_t i = 1; i < places.size(); ++i) EXPECT_NEAR(places[i] - places[i - 1], 0.5f, 0.1f);
}

TEST(Particles, StandStillInAPauseAndStopWithTheirObject) {
  auto& p = Make();
  Pass(0.5f);
  int count = p.Count();
  ASSERT_GT(count, 0);
  Clock::timeScale = 0;
  Pass(2);
  EXPECT_EQ(p.Count(), count);
  // The clock is shared, so it has to run again for the steps below and for later tests.
  Clock::timeScale = 1;
  p.object().SetActive(false);
  EXPECT_TRUE(Sprites::Collect().empty());
  p.object().SetActive(true);
  EXPECT_EQ(p.Count(), 0);
  Pass(0.5f);
  EXPECT_GT(p.Count(), 0);
}

TEST(Particles, PlayedAgainTheyAddToWhatIsInTheAir) {
  auto& p = Make();
  Pass(0.5f);
  int count = p.Count();
  ASSERT_GT(count, 0);
  p.Stop();
  p.Play();
  EXPECT_EQ(p.Count(), count);
  Pass(0.1f);
  EXPECT_GT(p.Count(), count);
}

TEST(Particles, ABurstEndsAndTakesItsObjectWithItWhenAllAreGone) {
  auto& p = Make();
  // A Ref turns false once its object is gone, which lets the test ask after the effect has
  // removed itself.
  Ref<Object> effect = p.object();
  p.rate = 0, p.burst = 12, p.lifetime = 0.5f, p.destroyWhenDone = true;
  auto& child = Make("glints", effect.Get());
  child.rate = 0, child.burst = 3, child.delay = 0.3f, child.lifetime = 1;
  World::Step(0.1f);
  EXPECT_EQ(p.Count(), 12);
  EXPECT_EQ(child.Count(), 0);
  Pass(0.7f);
  // At 0.8 s the burst is over, but the child's particles, begun at 0.3 s, live until 1.3 s and
  // must keep the object alive.
  ASSERT_TRUE(effect);
  EXPECT_EQ(p.Count(), 0);
  EXPECT_EQ(child.Count(), 3);
  Pass(0.8f);
  EXPECT_FALSE(effect);
}

TEST(Trail, IsAsLongAsItsSecondsAndBreaksWhereItDoesNotEmit) {
  auto& t = Object::Create("wheel").Add<Trail>();
  t.seconds = 1, t.step = 0.5f, t.onGround = true;
  auto drive = [&](float seconds) {
    for (int i = 0; i < int(seconds * 60); ++i) {
      t.object().localPosition.z += 10 / 60.f;
      World::Step(1 / 60.f);
    }
  };
  struct {
    float from = 1e9f, to = -1e9f, covered = 0;
  } seen;
  auto look = [&] {
    seen = {};
    for (auto& batch : Sprites::Collect())
      for (size_t i = 0; i < batch.vertices.size(); i += 6) {
        float a = batch.vertices[i].position.z, b = batch.vertices[i + 1].position.z;
        // Adding up the pieces leaves gaps out, while from and to span them, so a gap shows as
        // covered being less than to - from.
        seen = {std::min(seen.from, a), std::max(seen.to, b), seen.covered + b - a};
      }
  };
  drive(3);
  look();
  EXPECT_NEAR(seen.covered, 10, 0.7f);
  EXPECT_NEAR(seen.to, 30, 0.2f);
  t.emitting = false;
  drive(0.3f);
  t.emitting = true;
  drive(0.3f);
  look();
  EXPECT_NEAR(seen.to - seen.from, 10, 0.7f);
  // The last second spans 10 m, of which 0.3 s or 3 m went by without emitting.
  EXPECT_NEAR(seen.covered, 7, 0.7f) << "nothing where it did not emit";
  t.emitting = false;
  drive(1.2f);
  EXPECT_TRUE(Sprites::Collect().empty());
}
}  // namespace
