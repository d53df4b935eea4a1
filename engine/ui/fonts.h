#pragma once
#include <cstdint>
#include <string>

#include "engine/core/math.h"
#include "engine/graphics/draw2d.h"

namespace engine {
// Glyphs and icons. Both are rasterised into one atlas at the size at which they appear, so they are always
// sharp.
struct Fonts {
  enum Face { kBoldItalic, kMedium, kRegular, kBold, kIcons, kIconBacks };  // A back has no holes.
  static Face Named(const std::string& name);                               // "BoldItalic" ...
  static constexpr float kAscent = 0.927734f, kDescent = 0.244141f;         // of the family, in font sizes

  static bool Has(Face face, uint32_t code);

  // In font sizes.
  static float Advance(Face face, uint32_t code);
  static float Kerning(Face face, uint32_t left, uint32_t right);

  // The code of an icon in the face kIcons: by its name or its number as a rich-text sprite; 0 when unknown.
  static uint32_t Icon(const std::string& name);

  struct Cell {
    Vec2 uvMin{0}, uvMax{0};
    Vec2 min{0}, size{0};  // pixels from the pen, y down; icons: from their upper left corner
  };
  // `quarter` is the pen's subpixel offset in quarters of a pixel.
  static Cell Draw(Face face, uint32_t code, float pixels, int quarter = 0);

  inline static int generation = 1;             // It increases when the atlas is cleared.
  static void HandOver(Frame2D::Atlas& atlas);  // Passes on what changed since the last call.

 private:
  static const Cell& DrawAt(Face face, uint32_t code, float pixels, int quarter);
};
}  // namespace engine
