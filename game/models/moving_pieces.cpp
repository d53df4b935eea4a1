#include "engine/graphics/renderables.h"
#include "engine/scene/templates.h"
#include "game/models/piece.h"
#include "game/presentation/scenery/crowd.h"
#include "game/presentation/scenery/props.h"

// The pieces of scenery with a part that moves. That part is an object of its own with a behaviour.
namespace game {
using namespace engine;

namespace {
constexpr Color kWhitePaint{0.72f, 0.72f, 0.70f}, kPanes{0.03f, 0.045f, 0.06f};

// Gives the object a mesh of what was built around its origin.
Object& Dress(Object& object, Scenery& model) {
  auto& renderer = object.Add<MeshRenderer>();
  renderer.SetMesh(model.TakeMesh());
  renderer.castsShadow = false;
  return object;
}

// Returns a builder for such a mesh.
Scenery ModelFor(Object& object, const Piece& p) {
  return Scenery(object, 1e6f, unsigned(p.s.Pick(1 << 20)));
}

void Turbine(const Piece& p) {
  float height = p("height", 44), reach = height * 0.5f;
  p.s.Group("Turbines");  // They come into view together with their rotors, not with what stands around them.
  p.s.Paint("panel", kWhitePaint, 0.8f);
  p.s.Post(Vec3(0), {0, height, 0}, 1.5f, 0.8f, 8);
  p.s.Box({-1, height - 0.4f, -2}, {1, height + 1.8f, 4});
  auto& rotor = p.s.Spawn("Rotor", {0, height + 0.7f, -2.6f});
  auto s = ModelFor(rotor, p);
  s.Paint("panel", kWhitePaint, 1);
  s.Post({0, 0, 0.6f}, {0, 0, -1.4f}, 1.1f, 0.3f, 8, true);
  float first = s.Random(0, 2);
  for (int i = 0; i < 3; ++i) {
    float angle = first + float(i) * 2 * kPi / 3;
    Vec3 out(std::cos(angle), std::sin(angle), 0);
    s.Post(Vec3(0), out * reach * 0.2f, 0.4f, 0.95f, 5);
    s.Post(out * reach * 0.2f, out * reach, 0.95f, 0.15f, 5);
  }
  Dress(rotor, s).Add<Eolienne>();
}

// A hull with a pointed bow towards -z, from `keel` up to `deck`. Its material comes first and takes the
// tint.
void Hull(Scenery& s, float half, float length, float keel, float deck) {
  const Vec2 around[] = {{0, -length / 2},
                         {half * 0.75f, -length * 0.34f},
                         {half, -length * 0.12f},
                         {half * 0.9f, length / 2},
                         {0, length / 2}};
  for (float side : {-1.f, 1.f})
    for (int i = 0; i < 4; ++i) {
      Vec2 a = around[side > 0 ? i : i + 1] * Vec2(side, 1), b = around[side > 0 ? i + 1 : i] * Vec2(side, 1);
      auto low = [&](Vec2 q) { return Vec3(q.x * 0.8f, keel, q.y * 0.92f); };
      s.Quad(low(a), {a.x, deck, a.y}, {b.x, deck, b.y}, low(b), 0.5f);
      if (i < 3 && side > 0)
        s.Quad({-a.x, deck, a.y}, {-b.x, deck, b.y}, {b.x, deck, b.y}, {a.x, deck, a.y}, 0.5f, 0.5f);
    }
}

void Cabin(Scenery& s, Vec3 from, Vec3 to) {
  // White walls would vanish in fog and leave the panes afloat.
  s.Paint("panel", {0.38f, 0.27f, 0.15f}, 0.8f);
  s.Box(from, to);
  s.Tint(kPanes);
  s.Box({from.x - 0.02f, to.y - 0.9f, from.z - 0.02f}, {to.x + 0.02f, to.y - 0.3f, to.z - 0.6f});
  s.Box({from.x - 0.2f, to.y, from.z - 0.4f}, {to.x + 0.2f, to.y + 0.12f, to.z + 0.2f});
}

void Boat(const Piece& p) {
  auto& boat = p.s.Spawn("Boat", Vec3(0));
  auto s = ModelFor(boat, p);
  s.Paint("building", {0.7f, 0.7f, 0.7f});
  Hull(s, 1.7f, 11, -0.3f, 1.4f);
  Cabin(s, {-1, 1.4f, -1.6f}, {1, 3.6f, 1.6f});
  s.Paint("steel", kSteel);
  s.Post({0, 3.6f, 0}, {0, 7.5f, 0}, 0.08f, 0.05f, 5);
  s.Beam({-1, 6.2f, 0}, {1, 6.2f, 0}, 0.07f);
  s.Beam({0, 4, 0}, {0, 5.6f, 4.6f}, 0.09f);
  Dress(boat, s).Add<BobbingBoat>();
  boat.Add<GPU_Instancing_Color>();
}

void Ship(const Piece& p) {
  auto& ship = p.s.Spawn("Ship", {0, -Tangage::kDraught, 0});
  auto s = ModelFor(ship, p);
  s.Place({0, Tangage::kDraught, 0});
  s.Paint("building", {0.30f, 0.05f, 0.03f});
  Hull(s, 5.5f, 56, -1.1f, 5);
  Cabin(s, {-4, 5, 16}, {4, 13, 24});
  s.Paint("panel", {0.04f, 0.13f, 0.25f});
  s.Post({0, 13, 22}, {0, 17, 22}, 1.3f, 1.1f, 8, true);
  for (int i = 0; i < 4; ++i) {
    s.Tint(i % 2 ? Color(0.35f, 0.20f, 0.04f) : Color(0.06f, 0.20f, 0.13f));
    s.Box({-3.7f, 5, -13 + 6.6f * float(i)}, {3.7f, i % 3 ? 10.2f : 7.6f, -6.8f + 6.6f * float(i)});
  }
  s.Paint("steel", kWhitePaint);
  s.Post({0, 5, -21}, {0, 14, -21}, 0.25f, 0.12f, 5);
  Dress(ship, s).Add<Tangage>();
}

void Radar(const Piece& p) {
  float height = p("height", 9);
  p.s.Paint("building", kWhitePaint, 0.6f);
  p.s.Post(Vec3(0), {0, height, 0}, 0.9f, 0.5f, 8, true);
  auto& antenna = p.s.Spawn("Radar", {0, height, 0});
  auto s = ModelFor(antenna, p);
  s.Paint("steel", kSteel, 1);
  s.Post(Vec3(0), {0, 1, 0}, 0.2f, 0.2f, 6);
  s.Beam({0, 0.7f, 0}, {0, 1.1f, -1.6f}, 0.12f);
  for (int i = -2; i <= 2; ++i) {
    float x = float(i), z = -0.11f * x * x;
    s.Paint("panel", i % 2 ? kWhitePaint : Color(0.85f, 0.2f, 0.03f), 1);
    s.Box({x - 0.5f, 0.8f, z}, {x + 0.5f, 2.2f, z + 0.2f});
  }
  auto& rotation = Dress(antenna, s).Add<RotationEffect>();
  rotation.myAxis = RotationEffect::Y;
  rotation.rotationSpeed = 72;
}

void ArrowSign(const Piece& p) {
  float height = p("height", 6);
  p.s.Paint("steel", kSteel);
  p.s.Post(Vec3(0), {0, height, 0}, 0.12f, 0.09f, 6);
  auto& arrow = p.s.Spawn("Arrow", {0, height + 0.3f, 0});
  auto s = ModelFor(arrow, p);
  s.Paint("sign", p("color", Color(0.9f, 0.35f, 0.04f)), 1);
  s.Box({-1.6f, -0.22f, -0.2f}, {0.4f, 0.22f, 0.2f});
  s.Post({0.8f, 0, 0.2f}, {0.8f, 0, -0.2f}, 0.95f, 0.95f, 3, true);  // a triangle
  Dress(arrow, s).Add<Arrow>();
}

// The frame of a screen that faces the start. Returns the middle of the screen.
Vec3 ScreenFrame(const Piece& p, Vec2 size) {
  float low = p("low", 4);
  p.s.Paint("steel", kSteel);
  for (float x : {-0.3f, 0.3f}) p.s.Beam({x * size.x, 0, 0.2f}, {x * size.x, low, 0.2f}, size.x * 0.035f);
  p.s.Paint("panel", kDark, 1);
  p.s.Box({-size.x / 2 - 0.15f, low - 0.15f, 0}, {size.x / 2 + 0.15f, low + size.y + 0.15f, 0.4f});
  return {0, low + size.y / 2, -0.08f};
}

void Television(const Piece& p) {
  Vec2 half = Vec2(8, 4.5f) / 2.f;
  auto& screen = p.s.Spawn("TV", ScreenFrame(p, half * 2.f));
  auto s = ModelFor(screen, p);
  s.Paint("television", {});
  s.Quad({-half.x, -half.y, 0}, {-half.x, half.y, 0}, {half.x, half.y, 0}, {half.x, -half.y, 0});
  Dress(screen, s).Add<TV_Screen>();
}

void LightBoard(const Piece& p) {
  Templates::Create("scenes/parts/LightBoard", &p.s.Spawn("Board", ScreenFrame(p, {5.6f, 1.4f})));
}

void Searchlight(const Piece& p) {
  constexpr float kLength = 42;
  float height = p("height", 7.5f);
  p.s.Paint("steel", {0.05f, 0.05f, 0.06f});
  p.s.Post(Vec3(0), {0, height, 0}, 0.14f, 0.1f, 6);
  p.s.Post({0, height - 0.5f, 0}, {0, height, 0}, 0.2f, 0.4f, 8, true);
  auto& tube = Object::Create("Tube", &p.s.Spawn("LightTube" + p.InTurn("colors", "Blue"), {0, height, 0}));
  auto s = ModelFor(tube, p);
  s.Paint("streak", {0.035f, 0.035f, 0.035f});
  for (Vec3 across : {kOut, kAlong})
    s.Quad(across * 0.3f, across * -0.3f, kUp * kLength - across * 1.3f, kUp * kLength + across * 1.3f);
  Dress(tube, s).Add<LigthTubes>();
}

void Monorail(const Piece& p) {
  auto& train = p.s.Spawn("Monorail", Vec3(0));
  auto s = ModelFor(train, p);
  for (float z : {-12.f, -4.f, 4.f}) {
    s.Paint("building", {0.8f, 0.8f, 0.8f}, 1);
    s.Box({-1.2f, 0.05f, z}, {1.2f, 2.6f, z + 7.7f});
    s.Paint("sign", {0.40f, 0.36f, 0.26f}, 1);
    for (float pane = 0.4f; pane < 7; pane += 1.8f)
      s.Box({-1.22f, 1.2f, z + pane}, {1.22f, 2.1f, z + pane + 1.4f});
  }
  s.Box({-1, 1.2f, 11.6f}, {1, 2.2f, 11.73f});
  s.Glow({0, 0.6f, 12}, {1, 0.95f, 0.8f}, 1.6f, 0.7f);
  Dress(train, s).Add<MoveForward>();
  train.Add<GPU_Instancing_Color>();
}

void Walker(const Piece& p) {
  auto& walker = p.s.Spawn("Walker", Vec3(0));
  auto s = ModelFor(walker, p);
  // The shader derives a person's looks from the position of the feet.
  s.Person({s.Random(0, 0.05f), 0, 0}, s.Random(1.62f, 1.88f), Shirt(s), 1, "walker");
  Dress(walker, s).Add<WalkForward>().loopPosition = true;
}

void Fans(const Piece& p) {
  auto& fans = p.s.Spawn("Fans", Vec3(0));
  auto s = ModelFor(fans, p);
  for (float z : {0.f, 0.8f, 1.7f})
    s.Person({s.Random(0, 0.4f), 0, z}, s.Random(1.62f, 1.88f), Shirt(s), 1, "people");
  Dress(fans, s).Add<CrowdAnimator>();
  fans.Add<Audience>();
}

void Windsock(const Piece& p) {
  constexpr int kFrames = 60;
  p.s.Paint("steel", {0.5f, 0.5f, 0.5f});
  p.s.Post(Vec3(0), {0, 6.5f, 0}, 0.06f, 0.04f, 6);
  auto& sock = p.s.Spawn("Windsock", {0, 6.3f, 0});
  auto s = ModelFor(sock, p);
  auto build = [&](int frame) {
    auto middle = [&](float x) {
      float wave = x * 2.2f - float(frame) * 2 * kPi / kFrames;
      return Vec3(x, -x * x * 0.06f + x * 0.07f * std::sin(wave), x * 0.12f * std::cos(wave));
    };
    for (int i = 0; i < 5; ++i) {
      s.Paint("sock", i & 1 ? Color(0.75f, 0.75f, 0.72f) : Color(0.85f, 0.2f, 0.03f), 1);
      float a = float(i) * 0.55f, b = a + 0.6f;
      s.Post(middle(a), middle(b), 0.36f - a * 0.07f, 0.36f - b * 0.07f, 9);
    }
  };
  build(0);
  auto& animation = Dress(sock, s).Add<AnimatedMesh>();
  for (int frame = 0; frame <= kFrames; ++frame) {
    build(frame);
    animation.meshCache.push_back(s.TakeMesh());
  }
}
}  // namespace

const PieceTable& MovingPieces() {
  static const PieceTable all = {{"turbine", Turbine},
                                 {"boat", Boat},
                                 {"ship", Ship},
                                 {"radar", Radar},
                                 {"arrow", ArrowSign},
                                 {"tv", Television},
                                 {"lightboard", LightBoard},
                                 {"searchlight", Searchlight},
                                 {"monorail", Monorail},
                                 {"walker", Walker},
                                 {"fans", Fans},
                                 {"windsock", Windsock}};
  return all;
}
}  // namespace game
