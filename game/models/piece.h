#pragma once
#include <map>
#include <pugixml.hpp>

#include "engine/core/behaviour.h"
#include "game/models/scenery.h"

namespace game {
// A piece of scenery while it is built, with the attributes of its XML element.
class Piece {
 public:
  using Color = engine::Color;
  using Value = engine::Value;
  using Vec3 = engine::Vec3;

  Piece(Scenery& scenery, const pugi::xml_node& node) : s(scenery), node(node) {}

  Scenery& s;
  int number = 0;      // Its index among the pieces of its element.
  bool isNear = true;  // It is close enough to the strip to get details.

  float operator()(const char* name, float otherwise) const {
    auto numbers = Value(node.attribute(name).value()).As<std::vector<float>>();
    if (numbers.empty()) return otherwise;
    return numbers.size() > 1 ? s.Random(numbers[0], numbers[1]) : numbers[0];
  }
  Color operator()(const char* name, Color otherwise) const {
    auto attribute = node.attribute(name);
    return attribute ? Value(attribute.value()).As<Color>() : otherwise;
  }
  Vec3 operator()(const char* name, Vec3 otherwise) const {
    auto attribute = node.attribute(name);
    return attribute ? Value(attribute.value()).As<Vec3>() : otherwise;
  }
  // A list separated by commas; pieces take its entries in turn.
  std::string InTurn(const char* name, const char* otherwise = "") const {
    std::string list = node.attribute(name).as_string(otherwise);
    std::vector<std::string> entries;
    for (size_t from = 0; from <= list.size();) {
      size_t to = std::min(list.find(',', from), list.size());
      size_t first = list.find_first_not_of(' ', from);
      entries.push_back(first < to ? list.substr(first, to - first) : "");
      from = to + 1;
    }
    return entries[size_t(number) % entries.size()];
  }

 private:
  const pugi::xml_node& node;
};

inline constexpr engine::Color kConcrete{0.42f, 0.42f, 0.41f}, kSteel{0.30f, 0.31f, 0.33f},
    kDark{0.03f, 0.03f, 0.035f};
inline constexpr engine::Vec3 kUp{0, 1, 0}, kAlong{0, 0, 1}, kOut{1, 0, 0};

engine::Color Shirt(Scenery& s);

// The builder of each element of a strip's file.
using PieceTable = std::map<std::string, void (*)(const Piece&), std::less<>>;
const PieceTable& MovingPieces();
}  // namespace game
