#include "engine/ui/fonts.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

#include <fstream>
#include <sstream>
#include <unordered_map>
#include <vector>

#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
// In the order of Fonts::Face: the name in styles, and what fontconfig adds for it to the family.
constexpr struct {
  const char *name, *pattern;
} kFaces[] = {{"BoldItalic", ":bold:italic"}, {"Medium", ":medium"}, {"Regular", ""}, {"Bold", ":bold"}};

// --- faces

// Where the family isn't installed, fontconfig finds the nearest that is, so there are always texts.
FT_Face OpenFont(FT_Library library, FcConfig* fonts, const std::string& style) {
  const std::string family = "Roboto Condensed", wanted = family + ":condensed" + style;
  FcPattern* pattern = FcNameParse(reinterpret_cast<const FcChar8*>(wanted.c_str()));
  FcConfigSubstitute(fonts, pattern, FcMatchPattern);
  FcDefaultSubstitute(pattern);
  FcResult result;
  FcPattern* nearest = FcFontMatch(fonts, pattern, &result);
  FcPatternDestroy(pattern);
  FcChar8 *file = nullptr, *found = nullptr;
  int index = 0;  // One file can hold several fonts.
  FT_Face face = nullptr;
  if (nearest && FcPatternGetString(nearest, FC_FILE, 0, &file) == FcResultMatch) {
    FcPatternGetString(nearest, FC_FAMILY, 0, &found);
    FcPatternGetInteger(nearest, FC_INDEX, 0, &index);
    FT_New_Face(library, reinterpret_cast<char*>(file), index, &face);
  }
  if (!found || reinterpret_cast<char*>(found) != family)
    Log::ErrorOnce("The font " + family + " isn't installed; the package fonts-roboto-unhinted has it");
  if (nearest) FcPatternDestroy(nearest);
  return face;
}

struct FontFace {
  FT_Face ft = nullptr;
  std::vector<uint8_t> pairs;  // The font's GPOS table, which holds the kerning.
  std::unordered_map<uint64_t, float> kerning;
  std::unordered_map<uint32_t, float> advances;

  unsigned U16(size_t at) const { return at + 2 <= pairs.size() ? pairs[at] << 8 | pairs[at + 1] : 0; }
  int S16(size_t at) const { return int16_t(U16(at)); }

  // Index of the glyph in a coverage table, -1 when it isn't there.
  int Covered(size_t table, unsigned glyph) const {
    unsigned format = U16(table), count = U16(table + 2);
    for (unsigned i = 0; i < count; ++i) {
      if (format == 1) {
        if (U16(table + 4 + 2 * i) == glyph) return int(i);
      } else if (size_t range = table + 4 + 6 * i; glyph >= U16(range) && glyph <= U16(range + 2)) {
        return int(U16(range + 4) + glyph - U16(range));
      }
    }
    return -1;
  }
  unsigned ClassOf(size_t table, unsigned glyph) const {
    if (U16(table) == 1) {
      unsigned first = U16(table + 2), count = U16(table + 4);
      return glyph >= first && glyph < first + count ? U16(table + 6 + 2 * (glyph - first)) : 0;
    }
    for (unsigned i = 0, count = U16(table + 2); i < count; ++i)
      if (size_t range = table + 4 + 6 * i; glyph >= U16(range) && glyph <= U16(range + 2))
        return U16(range + 4);
    return 0;
  }

  // Returns the kerning of two glyphs in font units.
  int Pair(unsigned left, unsigned right) const {
    if (pairs.empty()) return 0;
    size_t lookups = U16(8);
    for (unsigned l = 0; l < U16(lookups); ++l) {
      size_t lookup = lookups + U16(lookups + 2 + 2 * l);
      if (U16(lookup) != 2) continue;
      for (unsigned s = 0; s < U16(lookup + 4); ++s) {
        size_t sub = lookup + U16(lookup + 6 + 2 * s);
        int index = Covered(sub + U16(sub + 2), left);
        if (index < 0) continue;
        unsigned first = U16(sub + 4), second = U16(sub + 6);
        size_t values = 2 * size_t(__builtin_popcount(first) + __builtin_popcount(second));
        // The advance follows the x and y placement.
        size_t advance = 2 * size_t(__builtin_popcount(first & 3));
        if (!(first & 4)) continue;
        if (U16(sub) == 1) {
          size_t set = sub + U16(sub + 10 + 2 * size_t(index));
          for (unsigned i = 0, count = U16(set); i < count; ++i)
            if (size_t pair = set + 2 + i * (2 + values); U16(pair) == right) return S16(pair + 2 + advance);
        } else {
          unsigned a = ClassOf(sub + U16(sub + 8), left), b = ClassOf(sub + U16(sub + 10), right);
          return S16(sub + 16 + (a * U16(sub + 14) + b) * values + advance);
        }
      }
    }
    return 0;
  }
};

FontFace& Get(Fonts::Face face) {
  static FontFace faces[4];
  static bool loaded = false;
  if (!loaded) {
    loaded = true;
    static FT_Library library;
    FT_Init_FreeType(&library);
    FcConfig* fonts = FcInitLoadConfigAndFonts();
    for (int i = 0; i < 4; ++i) {
      faces[i].ft = OpenFont(library, fonts, kFaces[i].pattern);
      if (!faces[i].ft) continue;
      FT_ULong length = 0;
      if (!FT_Load_Sfnt_Table(faces[i].ft, FT_MAKE_TAG('G', 'P', 'O', 'S'), 0, nullptr, &length)) {
        faces[i].pairs.resize(length);
        FT_Load_Sfnt_Table(faces[i].ft, FT_MAKE_TAG('G', 'P', 'O', 'S'), 0, faces[i].pairs.data(), &length);
      }
    }
    FcConfigDestroy(fonts);
  }
  return faces[face];
}

// --- icons: content/icons.txt says how its shapes are written

struct IconShape {
  char kind;
  bool cut = false, isHole = false;
  std::vector<float> v;

  float Distance(Vec2 p) const {
    auto segment = [&p](Vec2 a, Vec2 b) {
      Vec2 along = b - a;
      float length = glm::dot(along, along);
      return glm::length(p - a - along * (length > 0 ? Clamp01(glm::dot(p - a, along) / length) : 0.f));
    };
    auto box = [&p](float x, float y, float w, float h, float r) {
      Vec2 q = glm::abs(p - Vec2(x + w / 2, y + h / 2)) - Vec2(w / 2, h / 2) + r;
      return glm::length(glm::max(q, Vec2(0))) + std::min(std::max(q.x, q.y), 0.f) - r;
    };
    auto towards = [](float degrees) {
      return Vec2(std::sin(degrees * kRadians), -std::cos(degrees * kRadians));
    };
    switch (kind) {
      case 'o':
        return glm::distance(p, {v[0], v[1]}) - v[2];
      case 'r':
        return std::abs(glm::distance(p, {v[0], v[1]}) - v[2]) - v[3] / 2;
      case 'b':
        return box(v[0], v[1], v[2], v[3], v[4]);
      case 'f': {
        float d = box(v[0], v[1], v[2], v[3], v[4] + v[5] / 2);
        return std::max(d, -d - v[5]);
      }
      case 'l':
        return segment({v[0], v[1]}, {v[2], v[3]}) - v[4] / 2;
      case 'a': {
        Vec2 middle{v[0], v[1]}, to = p - middle;
        float angle = std::atan2(to.x, -to.y) * kDegrees;
        while (angle < v[3]) angle += 360;
        if (angle <= v[4]) return std::abs(glm::length(to) - v[2]) - v[5] / 2;
        return std::min(glm::distance(p, middle + towards(v[3]) * v[2]),
                        glm::distance(p, middle + towards(v[4]) * v[2])) -
               v[5] / 2;
      }
      case 'n': {
        float best = 1e9f;
        for (int i = 0; i < int(v[0]); ++i) {
          Vec2 out = towards(360.f * i / v[0]), to = p - Vec2(12);
          Vec2 q = glm::abs(Vec2(glm::dot(to, out) - (v[1] + v[2]) / 2, to.x * out.y - to.y * out.x)) -
                   Vec2((v[2] - v[1]) / 2, v[3] / 2);
          best = std::min(best, glm::length(glm::max(q, Vec2(0))) + std::min(std::max(q.x, q.y), 0.f));
        }
        return best;
      }
      case 'p': {
        float best = 1e9f;
        bool inside = false;
        size_t n = v.size() / 2;
        for (size_t i = 0, j = n - 1; i < n; j = i++) {
          Vec2 a{v[2 * i], v[2 * i + 1]}, b{v[2 * j], v[2 * j + 1]};
          best = std::min(best, segment(a, b));
          if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
        }
        return inside ? -best : best;
      }
    }
    return 1e9f;
  }
};

struct Icons {
  std::vector<std::vector<IconShape>> drawn{1};  // Index 0 means no icon.
  std::unordered_map<std::string, uint32_t> names;

  Icons() {
    for (auto& line : Files::Rows("icons.txt")) {
      auto colon = line.find(':');
      if (colon == line.npos) continue;
      std::istringstream head(line.substr(0, colon)), body(line.substr(colon + 1));
      std::string number, name;
      head >> number;
      if (!(head >> name)) std::swap(number, name);
      std::string first;
      body >> first;
      uint32_t code = uint32_t(drawn.size());
      if (first == "=") {
        body >> first;
        code = names[first];
      } else {
        drawn.push_back(Read(line.substr(colon + 1)));
      }
      names[name] = code;
      if (!number.empty()) names[number] = code;
    }
  }

  static std::vector<IconShape> Read(const std::string& text) {
    std::vector<IconShape> shapes;
    std::istringstream all(text);
    std::string one;
    static const std::map<char, size_t> kNumbers{{'o', 3}, {'r', 4}, {'b', 5}, {'f', 6},
                                                 {'l', 5}, {'a', 6}, {'n', 4}, {'p', 6}};
    while (std::getline(all, one, ';')) {
      for (char& c : one)
        if (c == ',') c = ' ';
      std::istringstream words(one);
      std::string kind;
      if (!(words >> kind)) continue;
      IconShape shape{kind.back(), kind[0] == '-' || kind[0] == '*', kind[0] == '*'};
      for (float f; words >> f;) shape.v.push_back(f);
      auto numbers = kNumbers.find(shape.kind);
      if (numbers == kNumbers.end() || shape.v.size() < numbers->second)
        Log::Error("icons.txt: can't read \"" + one + "\"");
      else
        shapes.push_back(shape);
    }
    return shapes;
  }
};
const Icons& AllIcons() {
  static const Icons icons;
  return icons;
}

// --- the atlas

struct AtlasPage {
  int width = 2048, height = 1024;
  std::vector<uint8_t> pixels = std::vector<uint8_t>(size_t(width) * size_t(height));
  int x = 0, y = 0, row = 0;
  int dirtyTop = 0, dirtyBottom = height;
  std::unordered_map<uint64_t, Fonts::Cell> cells;

  // Reserves a cell with a transparent border. The atlas is cleared when it is full.
  uint8_t* Place(int w, int h, Vec2& uvMin, Vec2& uvMax) {
    if (x + w + 2 > width) x = 0, y += row, row = 0;
    if (y + h + 2 > height) {
      if (height < width) height *= 2;
      pixels.assign(size_t(width) * size_t(height), 0);
      cells.clear();
      x = y = row = 0;
      dirtyTop = 0, dirtyBottom = height;
      ++Fonts::generation;
    }
    int left = x + 1, top = y + 1;
    x += w + 2;
    row = std::max(row, h + 2);
    dirtyTop = std::min(dirtyTop, top);
    dirtyBottom = std::max(dirtyBottom, top + h);
    Vec2 size(width, height);
    uvMin = Vec2(left, top) / size;
    uvMax = Vec2(left + w, top + h) / size;
    return &pixels[size_t(top) * size_t(width) + size_t(left)];
  }
};
AtlasPage& Page() {
  static AtlasPage page;
  return page;
}
}  // namespace

Fonts::Face Fonts::Named(const std::string& name) {
  for (int i = 0; i < 4; ++i)
    if (name == kFaces[i].name) return Face(i);
  return kRegular;
}

bool Fonts::Has(Face face, uint32_t code) {
  auto& f = Get(face);
  return !f.ft || FT_Get_Char_Index(f.ft, code);
}

float Fonts::Advance(Face face, uint32_t code) {
  if (face == kIcons) return 1;
  auto& f = Get(face);
  if (!f.ft) return 0.45f;
  auto [found, isNew] = f.advances.try_emplace(code);
  if (isNew && !FT_Load_Glyph(f.ft, FT_Get_Char_Index(f.ft, code), FT_LOAD_NO_SCALE))
    found->second = float(f.ft->glyph->metrics.horiAdvance) / float(f.ft->units_per_EM);
  return found->second;
}

float Fonts::Kerning(Face face, uint32_t left, uint32_t right) {
  if (face == kIcons) return 0;
  auto& f = Get(face);
  if (!f.ft) return 0;
  auto [found, isNew] = f.kerning.try_emplace(uint64_t(left) << 32 | right);
  if (isNew)
    found->second = float(f.Pair(FT_Get_Char_Index(f.ft, left), FT_Get_Char_Index(f.ft, right))) /
                    float(f.ft->units_per_EM);
  return found->second;
}

uint32_t Fonts::Icon(const std::string& name) {
  auto found = AllIcons().names.find(name);
  return found == AllIcons().names.end() ? 0 : found->second;
}

Fonts::Cell Fonts::Draw(Face face, uint32_t code, float pixels, int quarter) {
  // Very large glyphs are rounded to a few sizes, since a growing title would fill the atlas.
  constexpr float kLarge = 120, kStep = 16;
  if (pixels > kLarge) {
    float drawn = std::min(std::ceil(pixels / kStep) * kStep, 480.f);
    Cell cell = DrawAt(face, code, drawn, 0);
    cell.min *= pixels / drawn, cell.size *= pixels / drawn;
    return cell;
  }
  return DrawAt(face, code, pixels, quarter);
}

const Fonts::Cell& Fonts::DrawAt(Face face, uint32_t code, float pixels, int quarter) {
  auto& page = Page();
  int steps = std::clamp(int(std::lround(pixels * 4)), 4, 4 * 480);
  uint64_t key = uint64_t(code) << 32 | uint64_t(steps) << 8 | uint64_t(quarter) << 4 | uint64_t(face);
  if (auto found = page.cells.find(key); found != page.cells.end()) return found->second;
  Cell cell;
  if (face == kIcons || face == kIconBacks) {
    int side = int(std::ceil(float(steps) / 4));
    float scale = float(steps) / 96.f;  // Pixels per unit of the icon's grid.
    uint8_t* to = page.Place(side, side, cell.uvMin, cell.uvMax);
    cell.size = Vec2(side);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x) {
        float full = 0;
        for (auto& shape : AllIcons().drawn[code]) {
          if (shape.isHole && face == kIconBacks) continue;
          float cover = Clamp01(0.5f - shape.Distance(Vec2(x + 0.5f, y + 0.5f) / scale) * scale);
          full += ((shape.cut ? 0.f : 1.f) - full) * cover;
        }
        to[y * page.width + x] = uint8_t(full * 255 + 0.5f);
      }
  } else if (auto ft = Get(face).ft) {
    FT_Set_Char_Size(ft, steps * 16, 0, 72, 72);
    if (!FT_Load_Glyph(ft, FT_Get_Char_Index(ft, code), FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) {
      FT_Outline_Translate(&ft->glyph->outline, quarter * 16, 0);
      FT_Render_Glyph(ft->glyph, FT_RENDER_MODE_NORMAL);
      auto& b = ft->glyph->bitmap;
      if (b.width && b.rows) {
        uint8_t* to = page.Place(int(b.width), int(b.rows), cell.uvMin, cell.uvMax);
        for (unsigned y = 0; y < b.rows; ++y)
          std::copy_n(b.buffer + int(y) * b.pitch, b.width, to + int(y) * page.width);
        cell.min = Vec2(ft->glyph->bitmap_left, -ft->glyph->bitmap_top);
        cell.size = Vec2(b.width, b.rows);
      }
    }
  }
  return page.cells[key] = cell;
}

void Fonts::HandOver(Frame2D::Atlas& atlas) {
  auto& page = Page();
  atlas = {page.width, page.height, page.pixels.data(), page.dirtyTop,
           std::max(page.dirtyTop, page.dirtyBottom)};
  page.dirtyTop = page.height, page.dirtyBottom = 0;
}
}  // namespace engine
