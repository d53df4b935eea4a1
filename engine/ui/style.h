#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/ui/fonts.h"

namespace engine {
// The colours, sprites and element styles of content/style.xml.
struct Style {
  // "accent", "#RRGGBB", "#RRGGBBAA", "accent/0.5", "1 0.5 0".
  static Color ColorOf(const std::string& text, Color fallback = {});

  struct Type {
    Fonts::Face face = Fonts::kRegular;
    float size = 24, line = 1.4f, minSize = 0;
    Color color;
    bool wrap = true;
  };
  static const Type& Text(const std::string& name);

  struct Sprite {
    struct Stop {
      float place;
      Color color;
    };
    std::vector<Stop> stops{{0, {}}, {1, {}}};
    bool across = false;
    float radius = 0, stroke = 0, soft = 0, height = 0, rim = 0, marker = 0, gap = 0, cells = 0;
    bool round = false, flatBottom = false;
    int segments = 0;
    Color under{0, 0, 0, 0};
  };
  static const Sprite* Made(const std::string& name);  // null when there is none of that name
  static Color Accent();

  // What content/style.xml gives the elements of that name and style; null when it gives nothing.
  using Attributes = std::map<std::string, std::string, std::less<>>;
  static const Attributes* Element(const std::string& element, const std::string& style);
};

// A colour of the style by name. It is looked up when it is used, so constants and static tables can hold one
// before the content folder is known.
struct StyleColor {
  const char* name;
  operator Color() const { return Style::ColorOf(name); }
  Color Alpha(float alpha) const { return Color(*this).Alpha(alpha); }
};
}  // namespace engine
