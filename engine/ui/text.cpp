/*
 * Turns rich text into placed glyphs and then into textured quads. Reader parses the tags into
 * characters, Setter breaks these into lines and cuts them, and Compute tries smaller sizes until
 * the text fits, then records glyphs and link boxes. Draw makes quads from the glyphs for one
 * pixel scale. Of keeps a layout until the text's look or box changes, and Text holds separate
 * ones for measuring and for its box.
 */
#include <sstream>

#include "engine/core/behaviour.h"
#include "engine/core/utf8.h"
#include "engine/core/world.h"
#include "engine/ui/style.h"
#include "engine/ui/text_layout.h"
#include "engine/ui/widgets.h"

namespace engine {
std::function<std::string(const std::string&)> Text::translate;

namespace {
// Fractions of an icon's size: the gap that follows it in running text, and how far its lower edge
// hangs below the baseline.
constexpr float kGapAfterIcon = 0.18f, kIconBelowLine = 0.14f;

struct Character {
  uint32_t code = 0;
  Fonts::Face face = Fonts::kRegular;
  float size = 24, raise = 0;
  Color color;
  bool tinted = false;
  int link = -1;
  bool IsSpace() const { return code == ' ' && face != Fonts::kIcons; }
  bool IsBreak() const { return code == '\n' && face != Fonts::kIcons; }
};

// Parses rich text into characters with their formatting.
class Reader {
 public:
  std::vector<Character> characters;
  std::vector<std::string> links;
  Character now;

  Reader(const Text::Look& look, const Style::Type& type) : look(look) {
    now.face = type.face;
    now.size = look.fontSize;
    const std::string& s = look.text;
    size_t from = 0;
    // from marks the start of the text not yet added. After an unknown tag it stays at the opening
    // bracket, so the tag is shown, while the scan goes on inside it. A bracket that isn't closed
    // ends the scan, and the rest is text.
    for (size_t i = 0; i < s.size(); ++i) {
      if (s[i] != '<' || look.plain) continue;
      size_t end = s.find('>', i);
      if (end == s.npos) break;
      Add(s.substr(from, i - from));
      from = Tag(s.substr(i + 1, end - i - 1)) ? end + 1 : i;
      if (from > i) i = end;
    }
    Add(s.substr(from));
  }

 private:
  const Text::Look& look;
  std::vector<std::pair<std::string, Character>> open;
  int lower = 0, upper = 0;

  void Add(const std::string& text) {
    for (uint32_t c : utf8::Decode(text)) {
      now.code = lower ? utf8::ToLower(c) : upper || look.capitals ? utf8::ToUpper(c) : c;
      if (c == 0xA0) now.code = c;
      characters.push_back(now);
    }
  }

  // Returns false for an unknown tag, which is then shown as text.
  bool Tag(const std::string& tag) {
    if (tag.empty()) return false;
    if (tag[0] == '/') return Close(tag.substr(1));
    auto equals = tag.find('=');
    std::string name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
    if (value.size() > 1 && value.front() == '"' && value.back() == '"')
      value = value.substr(1, value.size() - 2);
    if (tag[0] == '#') name = "color", value = tag;
    Character before = now;
    if (name == "color" && !value.empty()) {
      now.color = Style::ColorOf(value);
      now.tinted = true;
    } else if (name == "size" && !value.empty()) {
      // A percentage refers to the text's own font size, not the surrounding one, and sub or sup
      // around it halves the result: 50% of 40 gives 20, or 10 within sup.
      float number = Value(value.back() == '%' ? value.substr(0, value.size() - 1) : value).As<float>();
      if (value.back() == '%') number *= look.fontSize / 100;
      if (number > 0) now.size = number * scale;
    } else if (name == "b") {
      if (now.face != Fonts::kBoldItalic) now.face = Fonts::kBold;
    } else if (name == "sub" || name == "sup") {
      // The raise needs the outer size, so it comes first: sup at size 40 raises by 14 and goes on
      // at size 20.
      now.raise += now.size * (name == "sub" ? -0.12f : 0.35f);
      now.size *= 0.5f;
      scale *= 0.5f;
    } else if (name == "lowercase" || name == "uppercase") {
      ++(name == "lowercase" ? lower : upper);
    } else if (name == "link") {
      now.link = int(links.size());
      links.push_back(value);
    } else if (name == "sprite" && !value.empty()) {
      Character icon = now;
      icon.face = Fonts::kIcons;
      icon.code = Fonts::Icon(value);
      characters.push_back(icon);
      return true;
    } else {
      return false;
    }
    open.emplace_back(name, before);
    return true;
  }

  // Restores only what this tag changed, since tags may close in any order.
  bool Close(const std::string& name) {
    for (auto one = open.rbegin(); one != open.rend(); ++one) {
      if (one->first != name && !(one->first == "color" && name[0] == '#')) continue;
      auto& before = one->second;
      if (name == "color") now.color = before.color, now.tinted = before.tinted;
      if (name == "size") now.size = before.size;
      if (name == "b") now.face = before.face;
      if (name == "sub" || name == "sup") now.size = before.size, now.raise = before.raise, scale *= 2;
      if (name == "lowercase") --lower;
      if (name == "uppercase") --upper;
      if (name == "link") now.link = before.link;
      open.erase(std::next(one).base());
      return true;
    }
    // A known closing tag without an open one is swallowed; an unknown one is shown as text.
    return name == "color" || name == "size" || name == "b" || name == "sub" || name == "sup" ||
           name == "lowercase" || name == "uppercase" || name == "link";
  }
  float scale = 1;
};

struct Line {
  size_t first = 0, end = 0;
  float width = 0, above = 0, below = 0;  // The extents above and below the baseline.
};

class Setter {
 public:
  Setter(const Text::Look& look, const Style::Type& type, std::vector<Character>& characters)
      : look(look), type(type), all(characters) {}

  std::vector<Line> lines;
  float width = 0, height = 0;
  bool brokenWord = false;

  // The advance from one character to the next. Breaking, cutting and placing share it, so widths
  // and positions agree. At zoom 1 an icon of 20 takes 23.6, or 20 at the very end of the text.
  float Step(size_t i, float zoom) const {
    auto& c = all[i];
    if (c.face == Fonts::kIcons) return c.size * zoom * (1 + (i + 1 < all.size() ? kGapAfterIcon : 0));
    float step = Fonts::Advance(c.face, c.code);
    if (i + 1 < all.size() && all[i + 1].face == c.face && all[i + 1].size == c.size)
      step += Fonts::Kerning(c.face, c.code, all[i + 1].code);
    return (step * c.size + look.characterSpacing) * zoom;
  }

  // French puts a space before these marks, and none of them may begin a line.
  bool IsBeforePunctuation(size_t i) const {
    return i + 1 < all.size() && all[i + 1].face != Fonts::kIcons &&
           std::u32string_view(U"?!:;%»").find(char32_t(all[i + 1].code)) != std::u32string_view::npos;
  }

  // Fills lines greedily; with a room of 0 they end just at line breaks. Lines follow one another
  // without gaps in the character array, and the last is closed even when empty, so there is at
  // least one.
  void Break(float room, float zoom) {
    lines.clear();
    brokenWord = false;
    Line line;
    size_t space = 0;  // The index after the last possible line break.
    float x = 0, wordless = 0;
    auto close = [&](size_t end, float w) {
      line.end = end;
      line.width = w;
      lines.push_back(line);
      line.first = end;
    };
    for (size_t i = 0; i < all.size(); ++i) {
      if (all[i].IsBreak()) {
        close(i + 1, x);
        x = 0, space = i + 1;
        continue;
      }
      float step = Step(i, zoom);
      // Spaces may hang over the edge. The test on line.first gives a line at least one character,
      // however narrow the room.
      if (room > 0 && x + step > room + 0.5f && !all[i].IsSpace() && i > line.first) {
        if (space > line.first) {
          close(space, wordless);
          x = 0;
          for (size_t k = space; k < i; ++k) x += Step(k, zoom);
        } else {
          // The word is longer than a line. Compute takes this as a reason to try a smaller size.
          brokenWord = true;
          close(i, x);
          x = 0;
        }
      }
      if (all[i].IsSpace() && !IsBeforePunctuation(i)) {
        // In a run of spaces the first one sets the width, so that trailing spaces don't shift
        // aligned text.
        if (space != i || i == line.first) wordless = x;  // The width without trailing spaces.
        space = i + 1;
      }
      x += step;
    }
    close(all.size(), x);
    width = height = 0;
    for (auto& l : lines) {
      Measure(l, zoom);
      width = std::max(width, l.width);
      height += l.above + l.below;
    }
  }

  void Measure(Line& l, float zoom) const {
    l.above = l.below = 0;
    auto add = [&](float size, float raise) {
      // Line heights are whole units, so that text of one size is spaced alike everywhere.
      size *= zoom;
      float line = std::round(type.line * look.lineSpacing * size);
      float ascent = std::round(Fonts::kAscent * size), descent = std::round(Fonts::kDescent * size);
      float above = std::floor((line - ascent - descent) / 2) + ascent;
      l.above = std::max(l.above, above + raise * zoom);
      l.below = std::max(l.below, line - above - raise * zoom);
    };
    for (size_t i = l.first; i < l.end; ++i) add(all[i].size, all[i].raise);
    // An empty line has nothing to measure, so it takes the size of the line break before it.
    if (l.first == l.end) add(l.first > 0 ? all[l.first - 1].size : look.fontSize, 0);
  }

  // Truncates the text with an ellipsis at the edge of the box.
  void Cut(Vec2 room, float zoom) {
    size_t keep = 1;
    float y = lines[0].above + lines[0].below;
    while (keep < lines.size() && y + lines[keep].above + lines[keep].below <= room.y + 1)
      y += lines[keep].above + lines[keep].below, ++keep;
    bool more = keep < lines.size();
    lines.resize(keep);
    for (size_t k = 0; k < keep; ++k) {
      auto& l = lines[k];
      // Lines that fit stay whole, except the last one kept when others were dropped after it: its
      // dots show that more follows.
      if (l.width <= room.x + 0.5f && !(more && k + 1 == keep)) continue;
      Character dots = all[std::min(l.first, all.size() - 1)];
      dots.code = 0x2026;
      if (dots.face == Fonts::kIcons) dots.face = type.face;
      float x = Fonts::Advance(dots.face, dots.code) * dots.size * zoom;
      size_t end = l.first;
      while (end < l.end && !all[end].IsBreak() && x + Step(end, zoom) <= room.x + 0.5f)
        x += Step(end++, zoom);
      while (end > l.first && all[end - 1].IsSpace()) x -= Step(--end, zoom);
      l.width = x;
      // With no character left to overwrite, the dots are inserted, and the lines after move by
      // one index. Otherwise they replace the first character cut off, and what remains up to the
      // next line belongs to no line, so it isn't drawn.
      if (end == l.end) {
        all.insert(all.begin() + long(end), dots);
        for (size_t next = k + 1; next < keep; ++next) ++lines[next].first, ++lines[next].end;
      } else {
        all[end] = dots;
      }
      l.end = end + 1;
    }
    width = height = 0;
    for (auto& l : lines) width = std::max(width, l.width), height += l.above + l.below;
  }

 private:
  const Text::Look& look;
  const Style::Type& type;
  std::vector<Character>& all;
};
}  // namespace

// Fits the text to the room, then places icon, glyphs and link boxes, y down. It appends to glyphs
// and links, so it needs a fresh layout, as Of gives it. A width or height of 0 means unbounded.
void TextLayout::Compute(const Text& text, Vec2 room) {
  auto& type = Style::Text(look.style);
  Reader reader(look, type);
  auto& all = reader.characters;

  uint32_t icon = look.icon.empty() ? 0 : Fonts::Icon(look.icon);
  float iconSize = icon ? (look.iconSize > 0 ? look.iconSize : look.fontSize) : 0;
  float gap = icon && !all.empty() ? look.iconGap : 0;
  room.x = room.x > 0 ? std::max(1.f, room.x - look.inset.x - look.inset.y) : 0;
  bool bounded = room.x > 0;
  Vec2 free = room;
  if (bounded) (look.iconAbove ? free.y : free.x) -= iconSize + gap;
  free = glm::max(free, Vec2(1));

  Setter setter(look, type, all);
  float zoom = 1;
  // Breaks the lines at the present zoom and tells whether they can stay. Text that is unbounded
  // or may not shrink passes at once, so it isn't cut. A single line isn't tested for its height.
  auto fits = [&] {
    setter.Break(bounded && look.wrap ? free.x : 0, zoom);
    return !bounded || !look.shrink ||
           (setter.width <= free.x + 0.5f && !setter.brokenWord &&
            (setter.lines.size() == 1 || room.y <= 0 || setter.height <= free.y + 1));
  };
  if (!fits()) {
    // Without a minSize the limit is 70% or 18 units, whichever is larger, but not above the font
    // size: 40 may go down to 28, 20 to 18, and 16 stays.
    float limit = look.minSize > 0 ? look.minSize / look.fontSize : std::max(0.7f, 18 / look.fontSize);
    limit = std::min(limit, 1.f);
    bool good = false;
    for (float size = look.fontSize - 1; !good && size > limit * look.fontSize;
         size -= std::max(1.f, size * 0.04f)) {
      zoom = size / look.fontSize;
      good = fits();
    }
    // The steps may jump past the limit, so the limit itself is tried before the text is cut.
    if (!good) {
      zoom = limit;
      if (!fits()) setter.Cut({free.x, room.y > 0 ? free.y : 1e6f}, zoom);
    }
  }

  // The icon and the text are aligned in the box as one unit.
  size = look.iconAbove ? Vec2(std::max(setter.width, iconSize), setter.height + iconSize + gap)
                        : Vec2(setter.width + iconSize + gap, std::max(setter.height, iconSize));
  if (all.empty()) size = icon ? Vec2(iconSize) : Vec2(0, setter.height);
  Vec2 outer = bounded ? room : size;
  if (outer.y <= 0) outer.y = size.y;
  float left = look.inset.x + (outer.x - size.x) * float(look.align) * 0.5f;
  float top = (outer.y - size.y) * float(look.verticalAlign) * 0.5f;
  if (icon) {
    Vec2 at = look.iconAbove ? Vec2(left + (size.x - iconSize) / 2, top)
                             : Vec2(left, top + (size.y - iconSize) / 2);
    glyphs.push_back({icon, Fonts::kIcons, iconSize, at, {}, false, 0});
  }

  float y = look.iconAbove ? top + iconSize + gap : top + (size.y - setter.height) / 2;
  float width = look.iconAbove ? size.x : setter.width;
  float start = look.iconAbove ? left : left + iconSize + gap;
  for (auto& line : setter.lines) {
    float x = start + (width - line.width) * float(look.align) * 0.5f;
    float base = y + line.above;
    for (size_t i = line.first; i < line.end; ++i) {
      auto& c = all[i];
      if (c.IsBreak()) continue;
      float step = setter.Step(i, zoom), s = c.size * zoom;
      if (c.link >= 0) {
        auto& id = reader.links[size_t(c.link)];
        Vec2 to(x + step, y + line.above + line.below);
        // Characters of a link share one box on a line; a link that wraps gets a box for each
        // line.
        if (!links.empty() && links.back().id == id && links.back().min.y == y)
          links.back().max = to;
        else
          links.push_back({id, {x, y}, to});
      }
      if (c.code != ' ') {
        Vec2 pen(x, base - c.raise * zoom);
        if (c.face == Fonts::kIcons) pen.y += (kIconBelowLine - 1) * s;
        if (c.code) glyphs.push_back({c.code, c.face, s, pen, c.color, c.tinted, int(i)});
      }
      x += step;
    }
    y += line.above + line.below;
  }
  // Added last, because the alignment above works with the size of the content alone.
  size.x += look.inset.x + look.inset.y;
}

// Recomputes when the look or the box has changed. That makes a new object, so other holders of
// the old pointer keep a valid layout, while the returned reference holds until kept is replaced.
TextLayout& TextLayout::Of(const Text& text, Vec2 box, std::shared_ptr<TextLayout>& kept) {
  if (!kept || kept->box != box || !(kept->look == text)) {
    kept = std::make_shared<TextLayout>();
    kept->look = text;
    kept->box = box;
    kept->Compute(text, box);
  }
  return *kept;
}

void TextLayout::Draw(float pixelsPerUnit) {
  if (scale == pixelsPerUnit && generation == Fonts::generation) return;
  scale = pixelsPerUnit;
  // Noted before the loop, so if drawing a glyph changes the generation, the next call builds the
  // quads anew.
  generation = Fonts::generation;
  quads.clear();
  for (auto& g : glyphs) {
    Vec2 pen = g.pen * scale;
    pen.y = std::round(pen.y);
    int quarter = 0;
    if (g.face == Fonts::kIcons) {
      pen.x = std::round(pen.x);
    } else {
      // Baselines sit on whole pixels and x on quarters: 10.6 rounds to 42 quarters, so pixel 10
      // and quarter 2. With floor the quarter stays within 0 to 3 for negative positions too.
      float quarters = std::round(pen.x * 4);
      pen.x = std::floor(quarters / 4);
      quarter = int(quarters - pen.x * 4);
    }
    auto cell = Fonts::Draw(g.face, g.code, g.size * scale, quarter);
    if (cell.size.x <= 0) continue;
    Vec2 min = pen + cell.min;
    quads.push_back(
        {cell.uvMin, cell.uvMax, min / scale, (min + cell.size) / scale, g.color, g.tinted, g.index});
  }
}

void Text::SetStyle(const std::string& name) {
  auto& type = Style::Text(name);
  style = name;
  fontSize = type.size;
  minSize = type.minSize;
  wrap = type.wrap;
  color = type.color;
}

void Text::SetKey(const std::string& k) {
  key = k;
  // RetranslateAll compares text with translated to tell whether it is still as set here. Without
  // a translator the key itself is shown.
  text = translated = translate && !k.empty() ? translate(k) : k;
}

std::string Text::Words(const std::string& given) {
  // A leading @ marks a key, so "@play" looks up "play". A lone @ is ordinary text.
  return given.size() > 1 && given[0] == '@' && translate ? translate(given.substr(1)) : given;
}

// A text that code has changed since then is left alone.
void Text::RetranslateAll() {
  for (auto& t : World::FindAll<Text>(true))
    if (!t->key.empty() && t->text == t->translated) t->SetKey(t->key);
}

// Measuring has its own cache, so it doesn't throw out the layout made for the box.
Vec2 Text::PreferredSize(float width) const { return TextLayout::Of(*this, {width, 0}, measured).size; }

std::string Text::LinkAt(Vec2 canvasPoint) const {
  if (!object().rectangle) return {};
  auto& r = *object().rectangle;
  Vec2 size = r.Size(), p = r.ToCanvas().Inverse()(canvasPoint);
  // Link boxes count y down from the top, while the local point counts up from the bottom.
  p.y = size.y - p.y;
  for (auto& link : TextLayout::Of(*this, size, layout).links)
    if (p.x >= link.min.x && p.x < link.max.x && p.y >= link.min.y && p.y < link.max.y) return link.id;
  return {};
}
}  // namespace engine
