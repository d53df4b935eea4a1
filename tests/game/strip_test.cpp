#include "game/models/strip.h"

#include <gtest/gtest.h>

#include "engine/core/world.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "game/state/gms.h"

using namespace engine;
using game::GMS;
using game::Strip;

namespace {
TEST(RaceStrip, NothingStandsOnTheRoadAndNoCornerIsBroken) {
  GMS::distance = 402.336f;
  for (int number = 1; number <= 7; ++number) {
    auto root = Templates::Create("Strips/Strip" + std::to_string(number));
    ASSERT_TRUE(root);
    World::Step(0.01f);
    size_t triangles = 0;
    for (auto& renderer : root->GetAllInChildren<MeshRenderer>()) {
      Mat4 world = renderer->object().ToWorld();
      triangles += renderer->mesh->indices.size() / 3;
      for (auto& v : renderer->mesh->vertices) {
        Vec3 p(world * Vec4(v.position, 1));
        ASSERT_NEAR(glm::length(v.normal), 1, 0.01f) << number << " " << renderer->object().name;
        bool isTower = std::abs(p.x) < 0.5f && std::abs(p.z - 9) < 0.5f;
        ASSERT_TRUE(std::abs(p.x) > 5.9f || p.y > 5 || p.y <= 0 || isTower)
            << number << " " << renderer->object().name << " at " << p.x << " " << p.y << " " << p.z;
      }
    }
    EXPECT_LT(triangles, 150000u) << number;
    root->DestroyNow();
  }
}

TEST(RaceStrip, NoTreeStandsBeforeABillboard) {  // They are strewn by lot: any change to a strip moves them.
  for (int number = 1; number <= 7; ++number) {
    auto root = Templates::Create("Strips/Strip" + std::to_string(number));
    std::vector<Vec3> leaves;
    for (auto& renderer : root->GetAllInChildren<MeshRenderer>())
      for (auto& part : renderer->mesh->parts)
        for (uint32_t i = part.first; part.material == "foliage" && i < part.first + part.count; ++i)
          leaves.push_back(renderer->mesh->vertices[renderer->mesh->indices[i]].position);
    for (auto* board : root->Children()) {
      if (board->name != "BillboardFace") continue;
      Vec3 middle = board->localPosition, half = Vec3(4.5f, 1.8f, 0) * board->localScale;
      int hiding = 0;
      for (float lane : {-1.8f, 1.8f})
        for (float away : {150.f, 100.f, 50.f}) {
          Vec3 eye(lane, 1.6f, middle.z - away);
          hiding += int(std::ranges::count_if(leaves, [&](Vec3 leaf) {
            Vec3 seen = glm::abs(eye + (leaf - eye) * away / (leaf.z - eye.z) - middle);
            return leaf.z > eye.z && leaf.z < middle.z && seen.x < half.x && seen.y < half.y;
          }));
        }
      EXPECT_EQ(hiding, 0) << "strip " << number << ", the board at " << middle.z << " m";
    }
    root->DestroyNow();
  }
}

TEST(RaceStrip, FinishLampsAndTimesFollowTheRace) {
  GMS::distance = 402.336f;
  auto root = Templates::Create("Strips/Strip4");
  World::Step(0.01f);
  EXPECT_FLOAT_EQ(root->Find("Finish")->Position().z, 402.336f);
  Strip::inst->SetDistance(1000);
  EXPECT_FLOAT_EQ(root->Find("Finish")->Position().z, 1000);

  auto glow = root->Find("Tree/TowerLamp/Right/Amber1");
  auto lamps = root->Find("Tree/TowerLamp")->Get<MeshRenderer>();
  EXPECT_FALSE(glow->activeSelf());
  Strip::inst->Light(1, Strip::kAmber1, true);
  EXPECT_TRUE(glow->activeSelf());
  EXPECT_FALSE(root->Find("Tree/TowerLamp/Left/Amber1")->activeSelf());
  EXPECT_GT(lamps->materials[Strip::kLamps + Strip::kAmber1]->colors["_Emission"].r, 1);
  EXPECT_EQ(lamps->materials[Strip::kAmber1]->colors["_Emission"].r, 0);

  auto times = root->Find("TimeGantry/Times")->Get<MeshRenderer>();
  auto figures = [&] { return times->mesh->vertices.size() / 4; };
  Strip::inst->ShowTime(0, "11.111");
  Strip::inst->ShowTime(1, "");
  EXPECT_EQ(figures(), 6u);
  Vec2 one = times->mesh->vertices[0].uv;
  Strip::inst->ShowTime(0, "8.888");
  EXPECT_EQ(figures(), 5u);
  EXPECT_NE(times->mesh->vertices[0].uv, one);
}
}  // namespace
