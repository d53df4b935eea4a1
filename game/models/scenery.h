#pragma once
#include <map>
#include <random>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/graphics/mesh.h"

namespace game {
// Builds what stands still beside a strip: boxes, posts, blobs and letters, given in the frame of one piece
// at a time (x away from the strip, y up, z along it). Everything is sorted into blocks along the strip, one
// mesh each with one part per material, so that a block is drawn in a few calls and left out when it is out
// of view.
class Scenery {
 public:
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Color = engine::Color;

  Scenery(engine::Object& into, float blockLength, unsigned seed);

  void Place(Vec3 at, int side = 1, float turn = 0);  // A side of -1 mirrors; `turn` is in degrees.
  bool StandsFree() const;                            // This piece touches none of those before it.
  void TakeAway();                                    // Removes this piece.
  void KeepClear(const Scenery& other, float z);      // Nothing stands free where `other` is, moved to z.
  void Paint(const char* material, Color color,
             float shade = 0.45f);  // `shade` is the light where it meets the ground.
  // What follows, up to the next Place(), goes into an object of that name, which can be switched as a whole.
  void Group(const char* name) { group = name; }
  bool IsOnLeft() const { return mirrored; }
  void Tint(Color newColor) { color = newColor; }

  void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float lightLow = 1,
            float lightHigh = 1);  // Clockwise from outside, starting at the lower left.
  void Box(Vec3 from, Vec3 to);
  void Beam(Vec3 from, Vec3 to, float thickness);  // It has a square cross-section.
  void Post(Vec3 from, Vec3 to, float radius, float radiusTo, int sides = 8, bool closed = false);
  void Blob(Vec3 middle, Vec3 radius, float roughness, int detail = 1);
  // Writes letters and digits from `at` to the right and upwards as the reader sees them.
  void Write(const std::string& text, Vec3 at, Vec3 right, Vec3 up, float height);
  static float Width(const std::string& text, float height);
  // Adds a person who always faces the camera; without a figure he is a spectator.
  void Person(Vec3 feet, float height, Color shirt, float light = 1, const char* figure = nullptr);
  void Glow(Vec3 at, Color color, float size, float brightness = 1);

  float Random(float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); }
  int Pick(int count) { return int(random() % unsigned(count)); }

  // The position of the piece, for objects that move or are switched and so can't be part of a block.
  Vec3 ToStrip(Vec3 local) const;
  // Creates an empty object, turned like the piece.
  engine::Object& Spawn(const std::string& name, Vec3 local);

  void Finish();                             // Creates the objects of the blocks.
  std::shared_ptr<engine::Mesh> TakeMesh();  // Instead of Finish(), returns everything as one mesh.

 private:
  struct Batch {
    std::vector<engine::Vertex> vertices;
    std::vector<uint32_t> indices;
  };
  using Block = std::map<std::string, Batch>;  // Keyed by material.
  // Keyed by group and position along the strip.
  using Blocks = std::map<std::pair<std::string, int>, Block>;
  void Keep();  // Adds this piece to those before it.
  void Add(const engine::Vertex* corners, int count);
  static void Join(Batch& whole, const Batch& part);
  static void Append(const Block& block, engine::Mesh& mesh);
  engine::Object& Folder(const std::string& name);

  engine::Object& into;
  float blockLength;
  std::mt19937 random;
  engine::Mat4 place{1};
  bool mirrored = false;
  float turn = 0;
  std::string material, group;
  Color color;
  float shade = 0.45f;
  int people = 0;
  Blocks blocks, piece;
  std::vector<engine::Mesh::Box> taken;  // by the pieces before
  engine::Mesh::Box bounds;              // of this piece
};
}  // namespace game
