/*
 * Loads style.xml once, at the first lookup, into maps that answer the queries of Style. Colours
 * are read first, because text styles and sprites name them. The maps don't change after loading,
 * so the pointers and references handed out stay valid while the program runs. Unknown colours and
 * text styles are logged and replaced by a fallback, while unknown sprites and elements give null.
 */
#include "engine/ui/style.h"

#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "engine/core/behaviour.h"
#include "engine/core/log.h"
#include "engine/storage/files.h"

namespace engine {
namespace {
struct Look {
  std::map<std::string, Color, std::less<>> colors;
  std::map<std::string, Style::Type, std::less<>> texts;
  std::map<std::string, Style::Sprite, std::less<>> sprites;
  Color accent;
  std::map<std::string, Style::Attributes, std::less<>> elements;

  Look() {
    pugi::xml_document file;
    auto read = file.load_file(Files::Content("style.xml").c_str());
    // Loading goes on after an error: pugixml then yields empty nodes, and lookups find nothing or
    // fall back.
    if (!read) Log::Error(std::string("style.xml: ") + read.description());
    auto root = file.child("style");
    // A colour may refer to another one by name if that stands further up in the file.
    for (auto node : root.children("color"))
      colors[node.attribute("name").value()] = Parse(node.attribute("value").value(), {});
    accent = colors["accent"];
    for (auto node : root.children("text")) {
      auto& t = texts[node.attribute("style").value()];
      t.face = Fonts::Named(node.attribute("face").value());
      t.size = node.attribute("fontSize").as_float(24);
      t.line = node.attribute("line").as_float(1.2f);
      t.minSize = node.attribute("minSize").as_float();
      t.wrap = node.attribute("wrap").as_bool(true);
      t.color = Parse(node.attribute("color").as_string("white"), {});
    }
    // Keys are the element's name, a slash and its style, with nothing after the slash when it has
    // none. Elements with the same key are merged, and the later value wins.
    for (auto node : root.children())
      for (auto a : node.attributes())
        elements[std::string(node.name()) + "/" + node.attribute("style").value()][a.name()] = a.value();
    for (auto node : root.children("sprite")) {
      auto& s = sprites[node.attribute("name").value()];
      s.across = bool(node.attribute("across"));
      // Without stops the sprite keeps its default pair.
      if (std::string stops = node.attribute(s.across ? "across" : "down").value(); !stops.empty())
        s.stops = Stops(stops);
      std::string radius = node.attribute("radius").value();
      s.round = radius == "round";
      s.radius = s.round ? 0 : node.attribute("radius").as_float();
      auto number = [&node](const char* name) { return node.attribute(name).as_float(); };
      s.stroke = number("stroke"), s.soft = number("soft"), s.height = number("height"),
      s.rim = number("rim");
      s.marker = number("marker"), s.gap = number("gap"), s.cells = number("cells");
      s.segments = int(number("segments"));
      s.flatBottom = node.attribute("flatBottom").as_bool();
      if (auto under = node.attribute("under")) s.under = Parse(under.value(), {});
    }
  }

  // Reads a name or number with an optional opacity after a slash, which multiplies the colour's
  // own alpha. Names from the file are tried before numbers. An empty name gives the fallback,
  // still with the opacity applied.
  Color Parse(const std::string& text, Color fallback) const {
    auto slash = text.find('/');
    std::string name = text.substr(0, slash);
    Color c = fallback;
    if (auto known = colors.find(name); known != colors.end())
      c = known->second;
    else if (!name.empty() && (name[0] == '#' || std::isdigit(name[0]) || name[0] == '.'))
      c = Value(name).As<Color>();
    else if (!name.empty())
      Log::ErrorOnce("style.xml knows no colour \"" + name + "\"");
    // The leading 0 lets ".5" and even nothing after the slash be read as numbers.
    if (slash != text.npos) c.a *= std::stof("0" + text.substr(slash + 1));
    return c;
  }

  // Reads gradient stops. Those without a position are spread evenly; the first and last extend to the ends.
  std::vector<Style::Sprite::Stop> Stops(const std::string& text) const {
    std::vector<Style::Sprite::Stop> stops;
    std::istringstream words(text);
    std::vector<std::string> all;
    for (std::string word; words >> word;) all.push_back(word);
    // Three stops without positions land at 0, 0.5 and 1; a single one lands at 0.
    for (size_t i = 0; i < all.size(); ++i) {
      auto at = all[i].find('@');
      float place = at != all[i].npos ? std::stof(all[i].substr(at + 1))
                    : all.size() > 1  ? float(i) / float(all.size() - 1)
                                      : 0;
      stops.push_back({place, Parse(all[i].substr(0, at), {})});
    }
    // Stops at 0.2 and 0.8 become four, at 0, 0.2, 0.8 and 1, with plain colour outside the inner
    // two.
    if (stops.front().place > 0) stops.insert(stops.begin(), {0, stops.front().color});
    if (stops.back().place < 1) stops.push_back({1, stops.back().color});
    return stops;
  }
};
// The file is read during the first call, so the content folder must be known by then.
const Look& TheLook() {
  static const Look look;
  return look;
}
template <class T>
const T* Find(const std::map<std::string, T, std::less<>>& all, const std::string& name) {
  auto found = all.find(name);
  return found == all.end() ? nullptr : &found->second;
}
}  // namespace

Color Style::ColorOf(const std::string& text, Color fallback) { return TheLook().Parse(text, fallback); }
const Style::Attributes* Style::Element(const std::string& element, const std::string& style) {
  return Find(TheLook().elements, element + "/" + style);
}
Color Style::Accent() { return TheLook().accent; }
const Style::Sprite* Style::Made(const std::string& name) { return Find(TheLook().sprites, name); }
const Style::Type& Style::Text(const std::string& name) {
  static const Type plain;
  auto* known = Find(TheLook().texts, name);
  if (!known && !name.empty()) Log::ErrorOnce("style.xml knows no text style \"" + name + "\"");
  return known ? *known : plain;
}
}  // namespace engine
