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

  void Place(Vec3 at, int side = 1, float turn = 0);  // side -1 mirrors; turn in degrees
  void Paint(const char* material, Color color,
             float shade = 0.45f);  // shade: light where it meets the ground
  void Tint(Color newColor) { color = newColor; }

  void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float lightLow = 1,
            float lightHigh = 1);  // clockwise from outside, a lower left
  void Box(Vec3 from, Vec3 to);
  void Beam(Vec3 from, Vec3 to, float thickness);  // square section
  void Post(Vec3 from, Vec3 to, float radius, float radiusTo, int sides = 8, bool closed = false);
  void Blob(Vec3 middle, Vec3 radius, float roughness, int detail = 1);
  // Letters and figures of strokes, from `at` to the right and upwards as seen by the reader.
  void Letters(const std::string& text, Vec3 at, Vec3 right, Vec3 up, float height, float stroke);
  static float Width(const std::string& text, float height);
  // A person of their own height, always turned to the camera.
  void Person(Vec3 feet, float height, Color shirt, float light = 1);
  void Glow(Vec3 at, Color color, float size, float brightness = 1);

  float Random(float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); }
  int Pick(int count) { return int(random() % unsigned(count)); }

  // The place of the piece, for objects that move or are switched and so can't be part of a block.
  Vec3 ToStrip(Vec3 local) const;

  void Finish();  // makes the objects

 private:
  struct Batch {
    std::vector<engine::Vertex> vertices;
    std::vector<uint32_t> indices;
  };
  void Add(const engine::Vertex* corners, int count);

  engine::Object& into;
  float blockLength;
  std::mt19937 random;
  engine::Mat4 place{1};
  bool mirrored = false;
  std::string material;
  Color color;
  float shade = 0.45f;
  std::map<int, std::map<std::string, Batch>> blocks;
};
}  // namespace game
