#include <gtest/gtest.h>

#include <map>
#include <set>
#include <sstream>

#include "engine/core/object.h"
#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "engine/storage/files.h"
#include "game/constants.h"
#include "game/models/car_model.h"
#include "game/models/mechanics.h"
#include "game/models/wheel.h"

namespace game {
using engine::MeshRenderer;
using engine::Object;

namespace {
const char* kCarParts[] = {
    "CarCenter",
    "CarBodyWithWheels",
    "CarBodyWithWheels/FrontAxlePosition",
    "CarBodyWithWheels/RearAxlePosition",
    "CarBodyWithWheels/AxlesPosition",
    "CarBodyWithWheels/WheelColliders/WheelFL_collider",
    "CarBodyWithWheels/WheelColliders/WheelFR_collider",
    "CarBodyWithWheels/WheelColliders/WheelRL_collider",
    "CarBodyWithWheels/WheelColliders/WheelRR_collider",
    "CarBodyWithWheels/CarBody",
    "CarBodyWithWheels/CarBody/Interior",
    "CarBodyWithWheels/CarBody/Standard",
    "CarBodyWithWheels/CarBody/Textured",
    "CarBodyWithWheels/CarBody/SpoilerPosition",
    "CarBodyWithWheels/CarBody/HoodPosition",
    "CarBodyWithWheels/CarBody/CenterOfMass",
    "CarBodyWithWheels/CarBody/LicensePlate",
    "CarBodyWithWheels/CarBody/Driver",
    "CarBodyWithWheels/CarBody/Flares",
    "CarBodyWithWheels/CarBody/Exhaust",
    "CarBodyWithWheels/CarBody/Trails",
    "StayOnGround/ShadowPlane",
    "StayOnGround/CarLights",
};

struct Extent {
  Vec3 low{1e9f}, high{-1e9f};
  int triangles = 0;
};
// Of all that is drawn below an object; checks the numbers on the way.
Extent Measure(Object& root) {
  Extent e;
  for (auto& renderer : root.GetAllInChildren<MeshRenderer>()) {
    if (!renderer->enabled) continue;  // streaks of light
    auto& mesh = *renderer->mesh;
    EXPECT_EQ(renderer->materials.size(), mesh.parts.size());
    e.triangles += int(mesh.indices.size() / 3);
    for (uint32_t i : mesh.indices) EXPECT_LT(i, mesh.vertices.size());
    for (auto& v : mesh.vertices) {
      EXPECT_NEAR(glm::length(v.normal), 1, 0.01f);
      EXPECT_TRUE(v.light >= 0 && v.light <= 1);
      Vec3 at = renderer->object().PointToWorld(v.position);
      EXPECT_TRUE(std::isfinite(at.x + at.y + at.z));
      e.low = glm::min(e.low, at), e.high = glm::max(e.high, at);
    }
  }
  return e;
}

// Returns how far a body reaches to one side of an axis at that place, and -100 where it is open.
float Reach(const Shape& body, int axis, float side, Vec3 place) {
  int x = (axis + 1) % 3, y = (axis + 2) % 3;
  auto seen = [&](const Corner& c) { return Vec2(c.at[x] - place[x], c.at[y] - place[y]); };
  auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
  float furthest = -100;
  for (auto& face : body.faces)
    face.EachTriangle([&](const Corner& p, const Corner& q, const Corner& r) {
      Vec2 u = seen(p), v = seen(q), w = seen(r);
      float whole = cross(v - u, w - u), a = cross(v, w) / whole, b = cross(w, u) / whole;
      if (a >= 0 && b >= 0 && a + b <= 1)
        furthest = std::max(furthest, side * (a * p.at + b * q.at + (1 - a - b) * r.at)[axis]);
    });
  return furthest;
}

TEST(Models, EveryCarStandsWithItsNoseOnTheLine) {
  for (int car = 0; car <= kCatalogueCars; ++car) {
    SCOPED_TRACE(car);
    auto made = engine::Templates::Create("Cars/Car_" + std::to_string(car));
    ASSERT_TRUE(made);
    for (auto* part : kCarParts) EXPECT_TRUE(made->Find(part)) << part;
    auto body = made->Find("CarBodyWithWheels/CarBody");
    EXPECT_EQ(body->Get<MeshRenderer>()->mesh->parts[0].material, "paint");

    auto& textured = body->Find("Textured")->Get<MeshRenderer>()->mesh->parts;
    EXPECT_TRUE(std::any_of(textured.begin(), textured.end(), [](auto& p) { return p.material == "plate"; }));

    Extent e = Measure(*body);
    Body built = BuildBody(PlanOf(car));
    EXPECT_GE(size_t(e.triangles), built.shape.ToMesh()->indices.size() / 3);  // no material is left out
    EXPECT_LT(e.triangles, 16000);
    EXPECT_NEAR(e.high.z, 0, 0.08f);
    EXPECT_GT(e.low.y, 0);
    EXPECT_NEAR(e.low.x, -e.high.x, 0.01f);
    EXPECT_TRUE(e.high.z - e.low.z > 3.3f && e.high.z - e.low.z < 6.2f) << e.high.z - e.low.z;

    EXPECT_FALSE(built.pipes.empty() && built.stacks.empty());  // Smoke and flames come out of them.
    for (Vec3 mouth : built.pipes) {                            // They begin in the body.
      float root = -100, skin = -Reach(built.shape, 2, -1, mouth + Vec3(0, 0.07f, 0));
      for (auto& face : built.shape.faces)
        for (auto& c : face.corners)
          if (MaterialName(face.material) == "chrome" && glm::distance(Vec2(c.at), Vec2(mouth)) < 0.075f)
            root = std::max(root, c.at.z);
      EXPECT_GT(root, skin) << mouth.x;
    }

    // Wheels stand under the body, the spoiler on its skin.
    Vec3 front = made->Find("CarBodyWithWheels/WheelColliders/WheelFL_collider")->Position();
    Vec3 rear = made->Find("CarBodyWithWheels/WheelColliders/WheelRR_collider")->Position();
    EXPECT_TRUE(front.x < -0.5f && rear.x > 0.5f && front.z > rear.z + 2 && rear.z > e.low.z);
    Vec3 spoiler = made->Find("CarBodyWithWheels/CarBody/SpoilerPosition")->Position();
    float skin = spoiler.y + 2 - 5 * MeetBody(*made, spoiler + Vec3(0, 2, 0), {0, -5, 0});
    EXPECT_NEAR(skin, spoiler.y, 0.06f);

    // Nobody looks into the car through the gap above a tyre.
    for (auto& axle : built.axles)
      for (float angle = -1; angle < 1; angle += 0.12f) {
        Vec2 aboveTyre = (axle.radius + 0.012f) * Vec2(std::sin(angle), std::cos(angle));
        Vec3 gap(0, axle.radius + aboveTyre.y, axle.z + aboveTyre.x);
        EXPECT_GT(Reach(built.shape, 0, 1, gap), built.halfWidth * 0.4f)
            << "axle at " << axle.z << ", " << angle;
      }
    made->DestroyNow();
  }
  EXPECT_FALSE(engine::Templates::Exists("Cars/Car_61"));
}

TEST(Models, TheDriverOfACarWithARoofIsSeenBehindItsGlass) {
  auto made = engine::Templates::Create("Cars/Car_3");
  auto trim = made->Find("CarBodyWithWheels/CarBody/Standard")->Get<MeshRenderer>();
  auto seen = [&] {
    for (size_t i = 0; i < trim->materials.size(); ++i)
      if (trim->mesh->parts[i].material == "glass") return trim->OwnMaterial(i).floats["_Driver"];
    return -1.f;
  };
  EXPECT_EQ(seen(), 1);
  made->Find("CarBodyWithWheels/CarBody/Driver")->SetActive(false);
  EXPECT_EQ(seen(), 0);
}

TEST(Models, ACarMadeInTheBackgroundIsTheSame) {
  auto atOnce = CarModel::Of(1);
  for (int car = 2; car <= 9; ++car) CarModel::Of(car);  // Only the latest ones are kept.
  CarModel::Expect(1);
  auto expected = CarModel::Of(1);
  ASSERT_NE(atOnce, expected);
  ASSERT_EQ(atOnce->parts.size(), expected->parts.size());
  for (size_t part = 0; part < atOnce->parts.size(); ++part) {
    auto &a = atOnce->parts[part].mesh->vertices, &b = expected->parts[part].mesh->vertices;
    EXPECT_TRUE(std::ranges::equal(a, b, [](auto& x, auto& y) {
      return x.position == y.position && x.light == y.light;
    })) << atOnce->parts[part].name;
  }
}

// Where one face ends a corner at the middle of another's edge, single pixels of the background show through.
TEST(Models, NothingShowsBetweenTheFacesOfABody) {
  for (int car : {3, 17, 19, 22}) {
    using Place = std::array<long, 3>;
    auto place = [](Vec3 p) {
      return Place{std::lround(p.x * 5e4f), std::lround(p.y * 5e4f), std::lround(p.z * 5e4f)};
    };
    std::map<std::set<Place>, std::pair<Vec3, Vec3>> unshared;
    std::map<Place, Vec3> corners;
    for (auto& face : BuildBody(PlanOf(car)).shape.faces) {
      if (face.zone == Zone::kAdded) continue;
      face.EachTriangle([&](const Corner& a, const Corner& b, const Corner& c) {
        for (auto [from, to] : {std::pair(a.at, b.at), {b.at, c.at}, {c.at, a.at}}) {
          corners[place(from)] = from;
          auto [edge, isNew] = unshared.try_emplace({place(from), place(to)}, from, to);
          if (!isNew) unshared.erase(edge);
        }
      });
    }
    int open = 0;
    for (auto& [ends, edge] : unshared) {
      auto [from, to] = edge;
      float length = glm::length(to - from);
      for (auto& [_, at] : corners) {
        float along = glm::dot(at - from, to - from) / length;
        open += along > 5e-4f && along < length - 5e-4f &&
                glm::length(from + (to - from) * (along / length) - at) < 5e-5f;
      }
    }
    EXPECT_LT(open, 5) << "car " << car;

    // Two such edges side by side are a slit, but for a few thin details.
    int slits = 0;
    for (auto a = unshared.begin(); a != unshared.end(); ++a)
      for (auto b = std::next(a); b != unshared.end(); ++b) {
        auto [from, to] = a->second;
        auto [first, last] = b->second;
        if (glm::distance(from, first) > glm::distance(from, last)) std::swap(first, last);
        float apart = std::max(glm::distance(from, first), glm::distance(to, last));
        slits += apart > 1e-4f && apart < 3e-3f && glm::distance(from, to) > 0.01f;
      }
    EXPECT_LT(slits, 6) << "car " << car;
  }
}

// Towards the nose a body gets narrower. Where it seems to get wider again, there is a hole: a bumper is open
// at its end.
TEST(Models, BumpersAreClosedAtTheirEnds) {
  for (int car : {2, 6, 7, 13, 26}) {
    Body body = BuildBody(PlanOf(car));
    float start = body.axles[0].z + body.axles[0].radius;
    for (float y = body.sill + 0.04f; y < 0.5f; y += 0.03f) {
      float narrowest = body.halfWidth, mostWider = 0;
      for (float z = start + 0.06f; z < body.noseZ; z += 0.005f) {
        float halfWidth = 0;
        for (auto& face : body.shape.faces) {
          if (std::ranges::all_of(face.corners, [&](auto& c) { return c.at.z < start; })) continue;
          face.EachTriangle([&](const Corner& a, const Corner& b, const Corner& c) {
            auto side = [&](Vec3 p, Vec3 q) { return (p.z - z) * (q.y - y) - (p.y - y) * (q.z - z); };
            float u = side(b.at, c.at), v = side(c.at, a.at), w = side(a.at, b.at);
            bool isMet = u < 0 && v < 0 && w < 0;  // on its front, from beside the car
            if (isMet) halfWidth = std::max(halfWidth, (u * a.at.x + v * b.at.x + w * c.at.x) / (u + v + w));
          });
        }
        narrowest = std::min(narrowest, halfWidth);
        mostWider = std::max(mostWider, halfWidth - narrowest);
      }
      EXPECT_LT(mostWider, 0.1f) << "car " << car << ", " << y << " m above the road";
    }
  }
}

TEST(Models, BumpersLeaveNoDarkSpotsOnTheTail) {
  for (int car : {4, 7, 26}) {
    auto model = CarModel::Of(car);
    for (auto& v : model->parts[0].mesh->vertices)
      if (v.position.z < model->body.tailZ + 0.15f && v.position.y > 0.4f && v.position.y < 0.8f) {
        EXPECT_GT(v.light, 0.55f) << "car " << car << " at " << v.position.x << ", " << v.position.y;
      }
  }
}

// A part of the lip that is cut out first and drawn forward afterwards hangs in the air.
TEST(Models, AirIntakesEndAboveTheFrontLip) {
  for (int car = 0; car <= kCatalogueCars; ++car) {
    Design design = DesignOf(PlanOf(car));
    const Detail* lip = nullptr;
    for (auto& d : design.details)
      if (d.view == 'F' && d.amount < 0 && d.edge[0].y - d.opposite[0].y < 0.1f)
        lip = &d;  // A bumper is higher.
    if (!lip) continue;
    for (auto& d : design.details) {
      if (d.kind != Detail::kCut || d.view != 'F' || d.amount <= 0) continue;
      for (Vec2 p : d.opposite)
        for (size_t i = 1; i < lip->edge.size(); ++i) {
          Vec2 from = lip->edge[i - 1], to = lip->edge[i];
          if (p.x < from.x || p.x > to.x) continue;
          EXPECT_GT(p.y, from.y + (to.y - from.y) * (p.x - from.x) / (to.x - from.x) - 0.002f)
              << "car " << car;
        }
    }
  }
}

TEST(Models, TheGapOfABootLidGoesOnFromTheDeckToTheTail) {
  int joined = 0;
  for (int car = 0; car <= kCatalogueCars; ++car) {
    Design design = DesignOf(PlanOf(car));
    auto start = [&](char view) {
      for (auto& d : design.details)
        if (d.view == view && d.material == MaterialNumber("gap") &&
            (view == 'R' || d.edge[0].x < design.rows.back().z))
          return view == 'T' ? d.edge[0].y : std::ranges::max(d.edge, {}, [](Vec2 p) { return p.y; }).x;
      return 0.f;
    };
    if (start('T') == 0 || start('R') == 0) continue;
    EXPECT_EQ(start('T'), start('R')) << "car " << car;
    ++joined;
  }
  EXPECT_GT(joined, 10);
}

TEST(Models, LicencePlatesLieBesideTheGapsOfTheTail) {
  const Vec2 half(0.24f, 0.056f);
  for (int car = 0; car <= kCatalogueCars; ++car) {
    Design design = DesignOf(PlanOf(car));
    auto plate = std::ranges::find(design.details, Detail::kPlate, &Detail::kind);
    ASSERT_NE(plate, design.details.end()) << "car " << car;
    for (auto& d : design.details) {
      if (d.view != 'R' || d.material != MaterialNumber("gap")) continue;
      for (size_t i = 1; i < d.edge.size(); ++i) {
        Vec2 low = glm::min(d.edge[i - 1], d.edge[i]), high = glm::max(d.edge[i - 1], d.edge[i]);
        EXPECT_TRUE(low.x > half.x || low.y > plate->at.y + half.y || high.y < plate->at.y - half.y)
            << "car " << car;
      }
    }
  }
}

// Lamps on a bonnet would look far smaller from the front than they are.
TEST(Models, AFrontFromAnotherBodyKeepsItsLampsOffTheBonnet) {
  for (int car = 0; car <= 26; ++car) {  // the cars on offer
    auto& plan = PlanOf(car);
    if (plan.nose == plan.body) continue;
    float whole = 0, seen = 0;
    for (auto& face : BuildBody(plan).shape.faces)
      if (MaterialName(face.material) == "lamp")
        face.EachTriangle([&](const Corner& a, const Corner& b, const Corner& c) {
          Vec3 normal = glm::cross(b.at - a.at, c.at - a.at);
          whole += glm::length(normal), seen += std::abs(normal.z);
        });
    EXPECT_GE(seen, whole * 0.6f) << "car " << car;
  }
}

TEST(Models, LampsGlowWhereTheirGlassIs) {
  for (int car = 0; car <= 26; ++car) {  // the cars on offer
    Body built = BuildBody(PlanOf(car));
    float front = 1, rear = 1;
    for (auto& face : built.shape.faces) {
      Vec3 middle(0);
      for (auto& c : face.corners) middle += c.at / float(face.corners.size());
      auto material = MaterialName(face.material);
      if (material == "lamp" || material == "drl" || material == "headlight")
        front = std::min(front, glm::distance(middle, built.headlight));
      if (material == "tail") rear = std::min(rear, glm::distance(middle, built.tailLight));
    }
    EXPECT_TRUE(front < 0.05f && rear < 0.05f) << "car " << car << ": " << front << ", " << rear;
  }
}

TEST(Models, EveryWheelHasTheSizeThatCarsScale) {
  for (int set = 1; set <= 60; ++set) {
    SCOPED_TRACE(set);
    auto made = engine::Templates::Create("WheelsHighRes/Wheel" + std::to_string(set));
    ASSERT_TRUE(made);
    EXPECT_EQ(made->tag, "Wheels");
    Object& turning = *made->Children().at(1);
    ASSERT_GE(turning.Children().size(), 3u);
    auto renderer = [](Object* o) { return o->Get<MeshRenderer>(); };
    auto rim = renderer(turning.Children().front()), far = renderer(turning.Children()[1]),
         tyre = renderer(turning.Children().back());
    EXPECT_GE(far->materials.size(), 2u);
    EXPECT_EQ(far->materials[1], rim->materials[0]);  // painted together,
    EXPECT_EQ(renderer(made->Children()[0]->Children()[0])->materials[0],
              rim->materials[0]);  // the caliper too
    Extent e = Measure(tyre->object());
    EXPECT_NEAR(e.high.y, 0.334f, 0.002f);
    EXPECT_NEAR(e.high.x - e.low.x, 0.235f, 0.008f);
    EXPECT_LT(Measure(*made).triangles, 6000);
    made->DestroyNow();
  }
}

TEST(Models, SpokesPassInFrontOfTheCaliper) {
  for (int set = 1; set <= 60; ++set) {
    Wheel wheel = BuildWheel(set);
    auto radius = [](const Corner& c) { return glm::length(Vec2(c.at.y, c.at.z)); };
    float front = 1, back = -1, low = 1, high = 0;
    for (auto& face : wheel.brake.faces)
      for (auto& c : face.corners)
        if (c.grid.x == 1) {  // in the caliper's colour
          front = std::min(front, c.at.x), back = std::max(back, c.at.x);
          low = std::min(low, radius(c)), high = std::max(high, radius(c));
        }
    ASSERT_LT(front, back);
    for (auto& face : wheel.rim.faces)
      for (auto& c : face.corners)
        EXPECT_FALSE(c.at.x > front && c.at.x < back && radius(c) > low && radius(c) < high) << "set " << set;
  }
}

TEST(Models, EverySpoilerTakesPaintFirst) {
  for (int number = 1; number <= 60; ++number) {
    SCOPED_TRACE(number);
    auto made = engine::Templates::Create("Spoilers/Spoiler" + std::to_string(number));
    ASSERT_TRUE(made && made->Get<MeshRenderer>());
    EXPECT_EQ(made->Get<MeshRenderer>()->mesh->parts[0].material, "paint");
    Extent e = Measure(*made);
    EXPECT_TRUE(e.high.y > 0.02f && e.high.y < 0.5f && e.low.y > -0.08f) << e.low.y << " " << e.high.y;
    EXPECT_TRUE(e.high.x > 0.45f && e.high.x < 0.8f) << e.high.x;
    made->DestroyNow();

    Vec3 front(0, 0, -1), back(0, 0, 1);  // In the middle; a high rear edge presses the car down.
    for (auto& face : BuildSpoiler(number).wing.faces)
      for (auto& c : face.corners)
        if (std::abs(c.at.x) < 1e-4f) {
          if (c.at.z > front.z) front = c.at;
          if (c.at.z < back.z) back = c.at;
        }
    EXPECT_GT(back.y, front.y - 0.001f);
  }
}

TEST(Models, TheXRayShowsTheCarsOwnEngineAndDrivenWheels) {
  const struct {
    int car, cylinders;
    bool front, rear;
  } cases[] = {{0, 8, false, true}, {3, 4, true, false}, {17, 6, true, true}, {24, 16, true, true}};
  for (auto& x : cases) {
    SCOPED_TRACE(x.car);
    Body body = BuildBody(PlanOf(x.car));
    int pistons = 0;
    bool isDriven[2] = {};
    for (auto& group : BuildMechanics(body, 1, Drive::Of(x.car)))
      for (auto& part : group.parts) {
        pistons += part.name == "Piston";
        if (part.name != "AxlesAssembly") continue;
        for (auto& face : part.shape.faces)
          for (auto& c : face.corners)
            for (int axle : {0, 1}) isDriven[axle] |= std::abs(c.at.z - body.axles[axle].z) < 0.1f;
      }
    EXPECT_EQ(pistons, x.cylinders);
    EXPECT_EQ(isDriven[0], x.front);
    EXPECT_EQ(isDriven[1], x.rear);
  }
}

TEST(Models, TheXRaysRadiatorAndEngineAreUnderTheSkin) {
  for (int car = 0; car <= kCatalogueCars; ++car) {
    Body body = BuildBody(PlanOf(car));
    bool isOpen = body.driver != Vec3(0);  // An engine behind the seats may be seen in it.
    for (auto& group : BuildMechanics(body, 1, Drive::Of(car)))
      for (auto& part : group.parts) {
        if (part.name != "Radiator" && (part.name != "NitroInjectorAssembly" || isOpen)) continue;
        Vec3 top(0);
        for (auto& face : part.shape.faces)
          for (auto& c : face.corners)
            if (c.at.y > top.y) top = c.at;
        EXPECT_LT(top.y, Reach(body.shape, 1, 1, top)) << "car " << car << ", " << part.name;
      }
  }
}

TEST(Models, SixtyDifferentDecalsOnEachLayer) {
  for (std::string layer : {"CarPaint", "Complete", "Hood", "Side"}) {
    // What the file says for each number; drawing all of them would take long.
    std::map<int, std::string> shapes;
    std::istringstream file(
        engine::Files::Read(engine::Files::Content("Decals/" + layer + ".txt")).value_or(""));
    int number = 0;
    for (std::string line; std::getline(file, line);)
      line.find_first_not_of("0123456789") == line.npos ? void(number = std::stoi(line))
                                                        : void(shapes[number] += line + "\n");
    std::set<std::string> different;
    for (number = 1; number <= 60; ++number) different.insert(shapes[number]);
    EXPECT_EQ(different.size(), 60u) << layer;

    for (int drawn : {1, 2, 5, 9, 16, 25, 42, 60}) {
      SCOPED_TRACE(layer + std::to_string(drawn));
      auto texture = engine::Texture::Load("Decals/" + layer + "/" + layer + std::to_string(drawn));
      ASSERT_TRUE(texture && texture->width >= 256);
      EXPECT_EQ(texture->repeat, layer == "CarPaint");  // Only patterns go on beyond their edges.
      auto* rgba = static_cast<const unsigned char*>(texture->pixels.get());
      size_t cells = size_t(texture->width) * texture->height, covered = 0;
      for (size_t i = 0; i < cells; ++i) covered += rgba[i * 4 + 3] > 128;
      if (layer == "CarPaint")
        EXPECT_EQ(covered, cells);
      else
        EXPECT_GT(covered, cells / 100);
    }
  }
}
}  // namespace
}  // namespace game
