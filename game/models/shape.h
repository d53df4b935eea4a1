#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/graphics/mesh.h"

// Bodies, wheels and spoilers are made of flat convex faces that can be cut like sheet metal.
namespace game {
using engine::Vec2;
using engine::Vec3;

struct Corner {
  Vec3 at{0}, normal{0, 1, 0};
  Vec2 grid{0};   // The row and column in the subdivision cage.
  float gap = 0;  // Where it lies across a narrow gap: 1 and 3 are the edges, 2 is the middle.
};

uint64_t PlaceHash(Vec3 place);  // The same for all corners that meet in a place.

struct Bend {  // How the top of a box differs from its bottom.
  float narrowX = 0, narrowZ = 0, shiftZ = 0;
};

enum class Zone : uint8_t { kSkin, kNose, kTail, kAdded };

struct Face {
  std::vector<Corner> corners;
  int material = 0;
  Zone zone = Zone::kAdded;
  Vec3 color{1};
  Vec3 Normal() const;  // The sum of its corners' normals.
  float Area() const;
  void EachTriangle(const std::function<void(const Corner&, const Corner&, const Corner&)>& use) const;
};

// Number of a material of content/materials.xml in the order in which meshes list their parts; paint is 0.
int MaterialNumber(std::string_view name);
std::string_view MaterialName(int number);

class Shape {
 public:
  std::vector<Face> faces;

  using Pick = std::function<bool(const Face&)>;
  using Side = std::function<float(const Corner&)>;  // A negative result means inside.
  using View = std::function<Vec2(const Corner&)>;
  using Change = std::function<void(Face&)>;

  // Splits the picked faces where `side` changes its sign; `inside` gets the parts below 0.
  void Cut(const Pick& pick, const Side& side, const Change& inside = {});
  // The same for a convex outline in a plane that `view` projects to.
  void CutOutline(const Pick& pick, const View& view, const std::vector<Vec2>& outline, const Change& inside);
  void Drop(const Pick& pick);
  Shape Take(const Pick& pick);

  void Add(std::vector<Corner> corners, int material);
  void Flat(std::initializer_list<Vec3> places, int material);  // The winding order gives the normal.
  // The normal points towards `outward`.
  void Flat(std::initializer_list<Vec3> places, Vec3 outward, int material);
  void Smooth(const Vec3 (&places)[4], const Vec3 (&normals)[4], int material);

  void Box(Vec3 middle, Vec3 half, int material, Bend bend = {});
  void RoundBox(Vec3 middle, Vec3 half, int material, Bend bend, int crease, int levels);
  void Tube(Vec3 from, Vec3 to, float radius, int material, int sides = 8, int hollow = -1);
  // Revolves a profile around the x axis. Its points are (x, radius).
  void Lathe(const std::vector<Vec2>& profile, int segments, int material, bool smooth,
             Vec3 middle = Vec3(0));

  void Append(Shape other);
  // Gives a face the corners that only its neighbours have on a common edge. Without them, rounding would let
  // single pixels show through there.
  void CloseSeams();
  void Move(const std::function<void(Corner&)>& move);

  // Returns a mesh of the faces whose material `wanted` accepts, with one part per material and equal
  // vertices merged.
  std::shared_ptr<engine::Mesh> ToMesh(const std::function<bool(int)>& wanted = {}) const;
};

// Catmull-Clark subdivision of a cage of quads; open edges stay where they are.
struct Cage {
  struct Quad {
    int points[4];
    Vec2 grid[4];
    Zone zone = Zone::kAdded;
  };
  std::vector<Vec3> points;
  std::vector<Quad> quads;
  struct Crease {
    int from, to, sharpness;
  };
  std::vector<Crease> creases;

  Cage Subdivided() const;
  std::vector<Vec3> Normals() const;
  // Returns the faces of the cage. Where neighbouring normals differ by less than `flat` degrees and change
  // so evenly that no reflection would be bent, the children of a quad are merged again, unless `keep` asks
  // for detail there.
  void ToShape(Shape& out, int material, float flat = 0, const std::function<bool(Vec3)>& keep = {}) const;
};
}  // namespace game
