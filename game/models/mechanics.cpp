#include "game/models/mechanics.h"

#include <sstream>

#include "engine/core/log.h"
#include "engine/storage/files.h"
#include "game/builder/create_car.h"
#include "game/car/stock_car_specs.h"
#include "game/models/body.h"
#include "game/models/wheel.h"
#include "game/records/car_upgrades.h"

namespace game {
namespace {
constexpr float kCentimetre = 0.01f, kEngineTop = 0.95f;

// Reads the lines for one body.
class Plan {
 public:
  Plan(const Body& body, int wheels, int cylinders, int driven)
      : body(body),
        wheels(wheels),
        driven(driven),
        isInline(cylinders < 6),
        inBank(isInline ? cylinders : cylinders / 2) {}

  void Read(std::string line) {
    in = std::istringstream(line);
    in >> kind;
    if (kind == "front" || kind == "rear") {
      enum { kRearWheels, kFrontWheels };
      if (driven == (kind == "front" ? kRearWheels : kFrontWheels)) return;
      in >> kind;
    }
    if (kind == "group") {
      auto& group = groups.emplace_back();
      in >> group.name;
      if (in >> std::ws && !in.eof()) group.middle = Place();
    } else if (kind == "part") {
      in >> groups.back().parts.emplace_back().name;
    } else if (kind == "pistons") {
      Pistons(line.substr(line.find(' ')));
    } else {
      Repeat();
    }
  }

  // A part has its origin in its middle, unless its group gives another.
  std::vector<Mechanism> Finish() {
    for (auto& group : groups) {
      Box whole;
      for (auto& part : group.parts) {
        Box own;
        for (auto& face : part.shape.faces)
          for (auto& corner : face.corners) own.Take(corner.at), whole.Take(corner.at);
        part.middle = group.middle == Vec3(0) ? own.Middle() : group.middle;
      }
      if (group.middle == Vec3(0)) group.middle = whole.Middle();
    }
    return std::move(groups);
  }

 private:
  const Body& body;
  int wheels, driven;

  // --- from the V8 to other engines: fewer or more cylinders in a bank, and a single upright bank for four

  static constexpr float kSpacing = 0.15f, kLongest = 0.66f, kV8 = 4 * kSpacing, kEnd = 0.31f;
  bool isInline;
  int inBank;
  float Narrower() const { return std::min(1.f, kLongest / float(inBank) / kSpacing); }

  // What lies before or behind the cylinders moves with the end of the engine.
  float Lengthened(float z) const {
    float stretch = float(inBank) * kSpacing * Narrower() / kV8;
    return std::clamp(z, -kEnd, kEnd) * (stretch - 1) + z;
  }

  static bool IsInBank(Vec3 at) {
    return at.y > 0.435f && at.z > -0.4f && (at.z < 0.33f || (at.z < 0.34f && at.y > 0.6f) || at.y > 0.75f);
  }

  void Pistons(const std::string& line) {
    for (int i = 0; i < inBank * (isInline ? 1 : 2); ++i) {
      groups.back().parts.push_back({"Piston", {}, {}});
      in = std::istringstream(line);
      kind = "tube", isRow = true;
      Shape shape = One();
      float side = i < inBank ? 1 : -1;
      shape.Move([&](Corner& c) {
        c.at.z += (float(i % inBank) - float(inBank - 1) / 2) * kSpacing * Narrower();
        c.at.x *= side, c.normal.x *= side;
      });
      if (side < 0)
        for (auto& face : shape.faces) std::reverse(face.corners.begin(), face.corners.end());
      groups.back().parts.back().shape = std::move(shape);
    }
  }

  std::istringstream in;
  std::string kind;
  std::vector<Mechanism> groups;

  struct Box {
    Vec3 low{1e9f}, high{-1e9f};
    void Take(Vec3 at) { low = glm::min(low, at), high = glm::max(high, at); }
    Vec3 Middle() const { return (low + high) * 0.5f; }
  };

  void Repeat() {
    int count = 1;
    float step = 0;
    if (std::sscanf(kind.c_str(), "%d:%f", &count, &step) == 2) in >> kind;
    step *= kCentimetre;
    float first = 0;
    isRow = count > 1 && (groups.back().name == "EngineModelBoundingBox" || groups.back().name == "Exhaust" ||
                          groups.back().parts.back().name == "NitroInjectorAssembly");
    if (isRow) {  // One for each cylinder, or between them, or two for each.
      float middle = float(count - 1) * step / 2;
      count = count == 8 ? 2 * inBank : count - 4 + inBank;
      step *= Narrower();
      first = middle - float(count - 1) * step / 2;
    }
    bool isSingle = kind == "one";
    if (isSingle) in >> kind;
    auto start = in.tellg();
    for (int i = 0; i < count; ++i) {
      in.clear();
      in.seekg(start);
      Shape shape = One();
      float along = first + float(isTurned ? -i : i) * step;
      shape.Move([&](Corner& c) { c.at.z += along; });
      auto& all = groups.back().parts.back().shape;
      all.Append(shape);
      if (isSingle || !hasSide || (isInline && isBank)) continue;
      shape.Move([](Corner& c) { c.at.x = -c.at.x, c.normal.x = -c.normal.x; });
      for (auto& face : shape.faces) std::reverse(face.corners.begin(), face.corners.end());
      all.Append(shape);
    }
  }

  Shape One() {
    Shape s;
    hasSide = isTurned = isBank = isBeside = false;
    if (kind == "rims") return Rims();
    std::string word;
    in >> word;
    int material = MaterialNumber(word);
    if (kind == "box" || kind == "round") {
      Vec3 at = Place(), half = Lengths();
      if (isBeside && half.z > 0.2f) half.z = Lengthened(half.z);
      kind == "box" ? s.Box(at, half, material) : s.RoundBox(at, half, material, {}, 1, 2);
    } else if (kind == "tube") {
      float radius = Length() * (isRow ? Narrower() : 1);
      Vec3 from = Place();
      while (in >> std::ws && !in.eof()) {
        Vec3 to = Place();
        s.Tube(from, to, radius, material, radius > 0.03f ? 20 : 10);
        from = to;
      }
    } else if (kind == "ring") {
      float outer = Length(), inner = Length(), half = Length();
      s.Lathe({{-half, inner}, {-half, outer}, {half, outer}, {half, inner}, {-half, inner}}, 24, material,
              false);
      AlongZ(s, Place());
    } else if (kind == "fan") {
      float blades = Number(), inner = Length(), outer = Length();
      Fan(s, int(blades), inner, outer, material);
      AlongZ(s, Place());
    } else if (kind == "turn") {
      s = Turned(material);
    } else {
      engine::Log::ErrorOnce("mechanics.txt: there is no " + kind);
    }
    return s;
  }

  float Number() {
    float value = 0;
    in >> value;
    return value;
  }
  float Length() { return Number() * kCentimetre; }
  Vec3 Lengths() {
    float x = Length(), y = Length();
    return {x, y, Length()};
  }

  Vec3 Place() {
    std::string from;
    if (in >> std::ws && std::isalpha(in.peek())) in >> from;
    Vec3 by = Lengths();
    isTurned = body.isRearEngined && from == "boot";  // It is in the nose and faces the engine.
    if (isTurned) by.z = -by.z;
    Vec3 at = Origin(from) + by;
    if (from.empty()) {
      if (IsInBank(by)) {
        isBank = true;
        if (isInline) {  // The right bank is turned upright around the crankshaft.
          constexpr float kCrank = 0.38f, kSin = 0.574f, kCos = 0.819f;
          at.x += by.x * (kCos - 1) - (by.y - kCrank) * kSin;
          at.y += by.x * kSin + (by.y - kCrank) * (kCos - 1);
        }
      }
      isBeside = std::abs(by.z) <= kEnd;
      if (!isRow) at.z += Lengthened(by.z) - by.z;
      at.y *= std::min(1.f, body.engineCover.y / kEngineTop);  // The engine must fit under its cover.
    }
    hasSide |= at.x > 0.001f;
    return at;
  }
  bool hasSide = false;  // It is defined for the right side.
  bool isTurned = false;
  bool isRow = false;     // It is repeated along the cylinders.
  bool isBank = false;    // It belongs to a bank of cylinders.
  bool isBeside = false;  // It runs along the cylinders.

  Vec3 Origin(const std::string& name) const {
    auto& [front, rear] = body.axles;
    auto hub = [](const Body::Axle& axle) {
      return Vec3(axle.wheelX - axle.tyre * 0.5f, axle.radius, axle.z);
    };
    if (name == "front") return {0, front.radius, front.z};
    if (name == "rear") return {0, rear.radius, rear.z};
    if (name == "fronthub") return hub(front);
    if (name == "rearhub") return hub(rear);
    if (name == "boot" && body.isRearEngined)
      return {0, front.radius + 0.08f, std::min(front.z + 0.2f, body.noseZ - 0.7f)};
    if (name == "boot") return {0, rear.radius + 0.3f, rear.z - 0.05f};
    if (name == "nose") return {0, 0, body.noseZ};
    if (name == "tail") return {0, 0, body.tailZ};
    if (name == "cowl") return {0, body.sill + 0.06f, body.cowlZ};
    if (name == "exit") return body.pipes.empty() ? Vec3(0.5f, 0.25f, body.tailZ) : body.pipes.front();
    // The engine is behind the seats or the front axle.
    return {0, 0, body.isRearEngined ? std::min(rear.z + 0.45f, body.cowlZ - 1.9f) : front.z - 0.12f};
  }

  static void AlongZ(Shape& s, Vec3 middle) {
    s.Move([&](Corner& c) {
      c.at = Vec3(c.at.y, c.at.z, c.at.x) + middle;
      c.normal = {c.normal.y, c.normal.z, c.normal.x};
    });
  }

  // Blades around x, each turned out of the plane.
  static void Fan(Shape& s, int blades, float inner, float outer, int material) {
    for (int i = 0; i < blades; ++i) {
      auto corner = [&](float radius, float turn, float along) {
        float angle = (float(i) + turn) * 2 * engine::kPi / float(blades);
        return Vec3(along, radius * std::cos(angle), radius * std::sin(angle));
      };
      s.Flat({corner(inner, 0.1f, -0.01f), corner(outer, 0, -0.015f), corner(outer, 0.6f, 0.015f),
              corner(inner, 0.5f, 0.01f)},
             material);
    }
  }

  // A profile around every wheel; the gap opens to the front and upwards.
  Shape Turned(int material) {
    constexpr int kSegments = 48;
    float gap = Number() / 360;
    std::vector<Vec2> profile;
    for (std::string word; in >> word;) {
      Vec2 point(0);
      std::sscanf(word.c_str(), "%f,%f", &point.x, &point.y);
      profile.push_back(point * kCentimetre);
    }
    Shape ring;
    ring.Lathe(profile, kSegments, material, true);
    ring.Drop([&](const Face& face) {
      Vec3 middle(0);
      for (auto& corner : face.corners) middle += corner.at;
      float from = std::atan2(middle.z, middle.y) / (2 * engine::kPi) - 0.125f;  // 45 degrees from the top
      bool isOpen = std::abs(from - std::round(from)) < std::abs(gap) * 0.5f;
      return isOpen == (gap >= 0);
    });
    return AtWheels(ring, 0.5f, 1);
  }

  Shape Rims() {
    Wheel wheel = BuildWheel(wheels);
    // This makes it face right.
    wheel.rim.Move([](Corner& c) { c.at.x = -c.at.x, c.normal.x = -c.normal.x; });
    return AtWheels(wheel.rim, 1 / Wheel::kWidth, 1 / Wheel::kRadius);
  }

  Shape AtWheels(const Shape& one, float width, float radius) {
    Shape all;
    hasSide = true;
    for (auto& axle : body.axles) {
      Shape wheel = one;
      Vec3 scale = Vec3(width * axle.tyre, radius * axle.radius, radius * axle.radius);
      wheel.Move([&](Corner& c) { c.at = c.at * scale + Vec3(axle.wheelX, axle.radius, axle.z); });
      all.Append(wheel);
    }
    return all;
  }
};
}  // namespace

std::vector<Mechanism> BuildMechanics(const Body& body, int wheels, int car) {
  static const std::string file =
      engine::Files::Read(engine::Files::Content("Cars/mechanics.txt")).value_or("");
  auto specs = StockCarSpecs::Of(car);  // The project car has none.
  Plan plan(body, wheels, specs ? specs->numberCylinders : 8,
            specs ? CarUpgrades::Of(car).driveWheelType : CreateCar::driveWheelType);
  std::istringstream lines(file);
  for (std::string line; std::getline(lines, line);)
    if (!line.empty() && line[0] != '#') plan.Read(line);
  return plan.Finish();
}
}  // namespace game
