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
  Plan(const Body& body, int wheels, Drive drive)
      : body(body),
        wheels(wheels),
        driven(drive.wheels),
        isInline(drive.cylinders < 6),
        inBank(isInline ? drive.cylinders : drive.cylinders / 2),
        spacing(std::min(kSpacing, kLongest / float(inBank))) {}

  void Read(const std::string& line) {
    in = std::istringstream(line);
    in >> kind;
    if (kind == "group") {
      auto& group = groups.emplace_back();
      in >> group.name;
      if (in >> std::ws && !in.eof()) group.middle = Place();
    } else if (kind == "part") {
      in >> groups.back().parts.emplace_back().name;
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
  static constexpr float kSpacing = 0.15f, kLongest = 0.66f, kHalfV8 = 0.31f;
  bool isInline;
  int inBank;
  float spacing;  // From one cylinder to the next.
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
    bool isSingle = false;
    isRow = false;
    for (;; in >> kind) {
      enum { kRearWheels, kFrontWheels };
      if (kind == "one") {
        isSingle = true;
      } else if (kind == "cylinders" || kind == "bearings") {
        isRow = true;
        count = inBank + (kind == "bearings");
      } else if (kind == "front" || kind == "rear") {
        if (driven == (kind == "front" ? kRearWheels : kFrontWheels)) return;
      } else if (kind == "ahead" || kind == "behind") {
        if (body.isRearEngined != (kind == "behind")) return;
      } else if (std::sscanf(kind.c_str(), "%d:%f", &count, &step) != 2) {
        break;
      }
    }
    auto start = in.tellg();
    std::vector<Shape> copies;
    for (int i = 0; i < count; ++i) {
      in.clear();
      in.seekg(start);
      copies.push_back(One());
      float along =
          isRow ? (float(i) - float(count - 1) / 2) * spacing : float(isTurned ? -i : i) * step * kCentimetre;
      copies.back().Move([&](Corner& c) { c.at.z += along; });
    }
    if (!isSingle && hasSide && !(isInline && isInBank))
      for (int i = 0; i < count; ++i) {
        Shape twin = copies[i];
        twin.Move([](Corner& c) { c.at.x = -c.at.x, c.normal.x = -c.normal.x; });
        for (auto& face : twin.faces) std::reverse(face.corners.begin(), face.corners.end());
        copies.push_back(std::move(twin));
      }
    auto& parts = groups.back().parts;
    for (auto& copy : copies) {
      if (parts.back().name == "Piston" && !parts.back().shape.faces.empty())
        parts.emplace_back().name = "Piston";
      parts.back().shape.Append(std::move(copy));
    }
  }

  Shape One() {
    Shape s;
    hasSide = isTurned = isInBank = false;
    if (kind == "rims") return Rims();
    std::string word;
    in >> word;
    int material = MaterialNumber(word);
    if (kind == "box" || kind == "round") {
      Vec3 at = Place(), half = Lengths();
      if (isBeside && !isRow) half.z *= Longer();
      kind == "box" ? s.Box(at, half, material) : s.RoundBox(at, half, material, {}, 1, 2);
    } else if (kind == "tube") {
      float radius = Length() * (isRow ? spacing / kSpacing : 1);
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
    if (isTurned || (IsInTail() && (from.empty() || from == "bank"))) by.z = -by.z;
    Vec3 at = Origin(from) + by;
    isBeside = false;
    if (from.empty() || from == "bank") {
      isInBank |= from == "bank";
      if (isInline && from == "bank") {  // It is turned upright around the crankshaft.
        constexpr float kCrank = 0.38f, kSin = 0.574f, kCos = 0.819f;
        at.x = by.x * kCos - (by.y - kCrank) * kSin;
        at.y = by.x * kSin + (by.y - kCrank) * kCos + kCrank;
      }
      isBeside = std::abs(by.z) <= kHalfV8;
      // What lies before or behind the cylinders moves with the end of the engine.
      if (!isRow) at.z += std::clamp(by.z, -kHalfV8, kHalfV8) * (Longer() - 1);
      // The engine must fit under its cover, which behind the seats falls to where a spoiler stands.
      at.y *= std::min(1.f, (body.isRearEngined ? body.spoiler : body.hood).y / kEngineTop);
    }
    hasSide |= at.x > 0.001f;
    return at;
  }
  bool hasSide = false;  // It is defined for the right side.
  bool isTurned = false;
  bool isRow = false;  // There is one for each cylinder.
  bool isInBank = false;
  bool isBeside = false;  // It runs along the cylinders.
  float Longer() const { return float(inBank) * spacing / (4 * kSpacing); }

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
    if (name == "nose") return {0, body.hood.y * 0.55f, body.noseZ};  // A low bonnet has a low radiator.
    if (name == "tail") return {0, 0, body.tailZ};
    if (name == "cowl") return {0, body.sill + 0.06f, body.cowlZ};
    if (name == "exit") return body.pipes.empty() ? Vec3(0.5f, 0.25f, body.tailZ) : body.pipes.front();
    // The engine is behind the seats or the front axle.
    float engine = !body.isRearEngined ? front.z - 0.12f
                   : IsInTail()        ? rear.z - 0.39f
                                       : std::min(rear.z + 0.45f, body.cowlZ - 1.9f);
    if (name != "final") return {0, 0, engine};
    // Behind the seats, clutch and gears have the final drive between them.
    float clutch = 0.55f + kHalfV8 * (Longer() - 1);
    return {0, rear.radius, !body.isRearEngined ? rear.z : engine + (IsInTail() ? clutch : -clutch)};
  }

  // Where the seats leave no room before the rear axle, the engine is behind it and faces the tail.
  bool IsInTail() const { return body.isRearEngined && body.cowlZ - 1.9f < body.axles[1].z + 0.3f; }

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

// The project car keeps the eight cylinders that stand out of its bonnet.
Drive Drive::Of(int car) {
  auto specs = StockCarSpecs::Of(car);
  return specs ? Drive{specs->numberCylinders, CarUpgrades::Of(car).driveWheelType}
               : Drive{.wheels = CreateCar::driveWheelType};
}

std::vector<Mechanism> BuildMechanics(const Body& body, int wheels, Drive drive) {
  static const auto rows = engine::Files::Rows("Cars/mechanics.txt");
  Plan plan(body, wheels, drive);
  for (auto& row : rows) plan.Read(row);
  return plan.Finish();
}
}  // namespace game
