#include "game/models/mechanics.h"

#include "game/models/body.h"

namespace game {
namespace {
struct Materials {
  int metal = MaterialNumber("metal"), chrome = MaterialNumber("chrome"), black = MaterialNumber("black");
  int seat = MaterialNumber("seat"), mesh = MaterialNumber("mesh"), caliper = MaterialNumber("caliper");
};

Shape Engine(const Materials& m, float z) {
  Shape s;
  s.RoundBox({0, 0.45f, z}, {0.2f, 0.2f, 0.32f}, m.metal, {0.03f, 0, 0}, 1, 2);
  s.Box({0, 0.24f, z}, {0.14f, 0.05f, 0.26f}, m.black);
  for (float side : {-1.f, 1.f}) {
    s.RoundBox({side * 0.2f, 0.61f, z}, {0.09f, 0.06f, 0.31f}, m.caliper, {0.02f, 0.01f, 0}, 1, 2);
    for (int i = 0; i < 4; ++i) {
      float at = z - 0.24f + 0.16f * float(i);
      s.Tube({side * 0.13f, 0.64f, at}, {side * 0.05f, 0.72f, at}, 0.028f, m.chrome, 10);
      s.Tube({side * 0.27f, 0.52f, at}, {side * 0.34f, 0.34f, at - 0.05f}, 0.026f, m.chrome, 10);
    }
  }
  s.RoundBox({0, 0.74f, z}, {0.14f, 0.04f, 0.28f}, m.black, {0.03f, 0.03f, 0}, 1, 2);
  for (Vec3 at : {Vec3(0, 0.36f, 0.1f), Vec3(0.13f, 0.55f, 0.07f), Vec3(-0.13f, 0.56f, 0.06f)})
    s.Tube({at.x, at.y, z + 0.34f}, {at.x, at.y, z + 0.39f}, at.z, m.black, 16);
  return s;
}

Shape Gearbox(const Materials& m, float from, float to) {
  Shape s;
  s.RoundBox({0, 0.4f, from - 0.2f}, {0.17f, 0.17f, 0.22f}, m.metal, {0, 0, 0}, 1, 2);
  s.RoundBox({0, 0.38f, from - 0.55f}, {0.1f, 0.1f, 0.2f}, m.metal, {0, 0, 0}, 1, 2);
  s.Tube({0, 0.37f, from - 0.7f}, {0, 0.33f, to + 0.15f}, 0.035f, m.chrome, 12);
  return s;
}

Shape Axle(const Materials& m, const Body::Axle& axle, bool isDriven) {
  Shape s;
  float y = axle.radius, out = axle.wheelX - axle.tyre * 0.5f;
  if (isDriven) s.RoundBox({0, y, axle.z}, {0.14f, 0.13f, 0.16f}, m.metal, {}, 0, 2);
  s.Tube({-out, y, axle.z}, {out, y, axle.z}, isDriven ? 0.035f : 0.022f, m.metal, 12);
  for (float side : {-1.f, 1.f}) {
    float x = side * (out - 0.1f);
    for (float end : {-1.f, 1.f})
      s.Tube({x, y - 0.1f, axle.z}, {side * 0.3f, y - 0.08f, axle.z + end * 0.2f}, 0.016f, m.black, 8);
    s.Tube({x, y, axle.z}, {x - side * 0.06f, y + 0.29f, axle.z}, 0.022f, m.chrome, 10);
    for (int turn = 0; turn < 6; ++turn) {  // the spring
      float h = y + 0.1f + 0.03f * float(turn);
      s.Tube({x - side * 0.015f, h, axle.z}, {x - side * 0.017f, h + 0.018f, axle.z}, 0.052f, m.caliper, 14);
    }
  }
  return s;
}

Shape Exhaust(const Materials& m, const Body& body, float from) {
  Shape s;
  float y = body.sill + 0.12f, end = body.tailZ + 0.28f;
  for (float side : {-1.f, 1.f}) {
    Vec3 pipe = body.pipes.empty() ? Vec3(0.5f, y, body.tailZ) : body.pipes.front();
    s.Tube({side * 0.3f, y, from}, {side * 0.24f, y, end + 0.3f}, 0.03f, m.chrome, 12);
    s.RoundBox({side * 0.4f, y + 0.04f, end + 0.12f}, {0.2f, 0.08f, 0.14f}, m.metal, {}, 0, 2);
    s.Tube({side * pipe.x, pipe.y, end}, {side * pipe.x, pipe.y, body.tailZ + 0.1f}, 0.035f, m.chrome, 12);
  }
  return s;
}

Shape Radiator(const Materials& m, const Body& body) {
  Shape s;
  float z = body.noseZ - 0.38f;
  s.Box({0, 0.45f, z}, {0.36f, 0.19f, 0.025f}, m.mesh);
  for (float side : {-1.f, 1.f}) {
    s.Box({side * 0.38f, 0.45f, z}, {0.03f, 0.2f, 0.035f}, m.black);
    s.Tube({side * 0.3f, 0.6f, z}, {side * 0.12f, 0.6f, z - 0.35f}, 0.025f, m.black, 10);
  }
  return s;
}

Shape Seats(const Materials& m, const Body& body) {
  Shape s;
  float z = body.cowlZ - 1.05f, floor = body.sill + 0.06f;
  for (float side : {-1.f, 1.f}) {
    float x = side * 0.36f;
    s.RoundBox({x, floor + 0.14f, z}, {0.22f, 0.08f, 0.25f}, m.seat, {0.03f, 0, 0}, 1, 2);
    s.RoundBox({x, floor + 0.44f, z - 0.29f}, {0.21f, 0.28f, 0.07f}, m.seat, {0.05f, 0, -0.12f}, 1, 2);
  }
  s.RoundBox({0, floor + 0.42f, body.cowlZ - 0.3f}, {body.halfWidth * 0.72f, 0.09f, 0.14f}, m.black, {}, 1,
             2);
  return s;
}
}  // namespace

std::vector<Shape> BuildMechanics(const Body& body) {
  Materials m;
  auto& [front, rear] = body.axles;
  float engine = front.z - 0.12f;
  return {Axle(m, rear, true), Axle(m, front, false),
          Engine(m, engine),   Gearbox(m, engine - 0.3f, rear.z),
          Radiator(m, body),   Exhaust(m, body, engine - 0.1f),
          Seats(m, body)};
}
}  // namespace game
