#pragma once
#include <string>
#include <vector>

#include "engine/ui/fonts.h"
#include "engine/ui/widgets.h"

namespace engine {
// The positions of a text's glyphs, cached until the text changes. They are in canvas units from the upper
// left corner of its rectangle, y down.
struct TextLayout {
  struct Glyph {
    uint32_t code;
    Fonts::Face face;
    float size;
    Vec2 pen;  // on the base line; icons: upper left corner
    Color color;
    bool tinted;  // by a tag, instead of the colour of the text
    int index;    // of its character, counted for the reveal
  };
  struct Link {
    std::string id;
    Vec2 min, max;
  };
  std::vector<Glyph> glyphs;
  std::vector<Link> links;
  Vec2 size{0};

  // The glyphs' cells in the atlas, for one scale of the canvas.
  struct Quad {
    Vec2 uvMin, uvMax, min, max;
    Color color;
    bool tinted;
    int index;
  };
  std::vector<Quad> quads;
  float scale = 0;
  int generation = 0;
  void Draw(float pixelsPerUnit);

  // Returns the cached layout of this text in a box of that size. A size of (0, 0) sets no limit.
  static TextLayout& Of(const Text& text, Vec2 box, std::shared_ptr<TextLayout>& kept);

 private:
  void Compute(const Text& text, Vec2 box);
  Text::Look look;
  Vec2 box{-1};
};
}  // namespace engine
