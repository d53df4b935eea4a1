#include "game/models/letters.h"

#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/graphics/material.h"

namespace game {
using namespace engine;

namespace {
// Letters are strokes on a grid 4 wide and 6 high. Two digits make a point, and a space starts a new stroke.
constexpr struct {
  char letter;
  std::string_view strokes;
} kLetters[] = {
    {'A', "000416364440 0242"},
    {'B', "00063645443303 3342413000"},
    {'C', "4536160501103041"},
    {'D', "00063645413000"},
    {'E', "46060040 0333"},
    {'F', "460600 0333"},
    {'G', "45361605011030414323"},
    {'H', "0006 4046 0343"},
    {'I', "2026"},
    {'J', "4641301001"},
    {'K', "0006 4602 1340"},
    {'L', "060040"},
    {'M', "0006234640"},
    {'N', "00064046"},
    {'O', "100105163645413010"},
    {'P', "00063645443303"},
    {'Q', "100105163645413010 2240"},
    {'R', "00063645443303 2340"},
    {'S', "453616050413334241301001"},
    {'T', "0646 2026"},
    {'U', "060110304146"},
    {'V', "062046"},
    {'W', "0610243046"},
    {'X', "0046 0640"},
    {'Y', "062346 2320"},
    {'Z', "06460040"},
    {'0', "100105163645413010"},
    {'1', "152620"},
    {'2', "05163645440040"},
    {'3', "05163645443313 334241301001"},
    {'4', "30360242"},
    {'5', "460603334241301001"},
    {'6', "4536160501103041423303"},
    {'7', "064610"},
    {'8', "130405163645443313 1302011030414233"},
    {'9', "0110304145361605041343"},
    {'/', "0046"},
    {'-', "1333"},
    // Light boards show 0 to 9 as a to j: seven bars each.
    {'a', "0006363000"},
    {'b', "3036"},
    {'c', "063633030030"},
    {'d', "06363000 0333"},
    {'e', "060333 3630"},
    {'f', "360603333000"},
    {'g', "360600303303"},
    {'h', "063630"},
    {'i', "0006363000 0333"},
    {'j', "330306363000"},
    {'.', "0000"},
};
// A cell is 6 x 8 steps of the grid, with a margin of one step around the letter.
constexpr int kStep = 8;  // In pixels.
constexpr glm::ivec2 kCell(6 * kStep, 8 * kStep), kCells(10, 5), kSheet = kCell * kCells;
static_assert(std::size(kLetters) < kCells.x * kCells.y);  // The last cell stays empty.

// The texture holds how deep within a stroke a pixel is, so that the edges are sharp from near, too.
void Draw(unsigned char* corner, Vec2 from, Vec2 to) {
  constexpr float kThickness = Letters::kStroke * 6 * kStep, kSoft = 4;
  float length = glm::distance(from, to) + 0.7f * kThickness;
  Vec2 middle = (from + to) * 0.5f, along = from == to ? Vec2(1, 0) : glm::normalize(to - from);
  for (int y = 0; y < kCell.y; ++y)
    for (int x = 0; x < kCell.x; ++x) {
      Vec2 p = Vec2(x, kCell.y - 1 - y) + 0.5f - middle;
      float depth = std::min(length / 2 - std::abs(glm::dot(p, along)),
                             kThickness / 2 - std::abs(p.x * along.y - p.y * along.x));
      auto* pixel = corner + (y * kSheet.x + x) * 4;
      std::fill_n(pixel, 4, std::max(*pixel, (unsigned char)(Clamp01(0.5f + depth / kSoft) * 255)));
    }
}

std::shared_ptr<Texture> MakeLetters(const std::string&) {
  std::vector<unsigned char> pixels(size_t(kSheet.x) * kSheet.y * 4);
  for (int i = 0; i < int(std::size(kLetters)); ++i) {
    auto strokes = kLetters[i].strokes;
    auto* corner = &pixels[size_t(i / kCells.x * kCell.y * kSheet.x + i % kCells.x * kCell.x) * 4];
    auto point = [&](size_t at) {
      return Vec2(strokes[at] - '0' + 1, strokes[at + 1] - '0' + 1) * float(kStep);
    };
    for (size_t at = 0; at + 3 < strokes.size(); at += 2)
      if (strokes[at + 2] == ' ')
        ++at;
      else
        Draw(corner, point(at), point(at + 2));
  }
  return Texture::FromPixels(kSheet.x, kSheet.y, pixels.data());
}

[[maybe_unused]] const bool lettersProvided = (Texture::Provide("Letters", MakeLetters), true);
}  // namespace

Vec2 Letters::Place(char letter, Vec2 at) {
  auto known = std::ranges::find(kLetters, letter, [](auto& entry) { return entry.letter; });
  auto cell = int(known - std::begin(kLetters));
  Vec2 p = (at * 6.f + 1.f) * float(kStep);
  return Vec2(float(cell % kCells.x * kCell.x) + p.x, float((cell / kCells.x + 1) * kCell.y) - p.y) /
         Vec2(kSheet);
}
}  // namespace game
