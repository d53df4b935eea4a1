#include <map>
#include <pugixml.hpp>

#include "engine/core/log.h"
#include "engine/scene/templates.h"
#include "engine/ui/style.h"
#include "engine/ui/widgets.h"

// The interface elements of scene files; content/README.md describes each.
namespace engine {
namespace {
// An element's attributes. Those it leaves out come from its style.
class Given {
 public:
  explicit Given(const pugi::xml_node& node)
      : node(node),
        looks{Style::Element(node.name(), node.attribute("style").value()), Style::Element(node.name(), "")} {
  }
  const char* Raw(const char* name) const {  // Returns "" if the attribute is missing.
    if (auto own = node.attribute(name)) return own.value();
    for (auto* look : looks)
      if (look)
        if (auto found = look->find(std::string_view(name)); found != look->end())
          return found->second.c_str();
    return "";
  }
  bool Has(const char* name) const { return *Raw(name) != 0; }
  std::string Text(const char* name, const char* fallback = "") const {
    auto* text = Raw(name);
    return *text ? text : fallback;
  }
  float Number(const char* name, float fallback = 0) const {
    auto* text = Raw(name);
    return *text ? Value(text).As<float>() : fallback;
  }
  bool Flag(const char* name, bool fallback = false) const {
    auto* text = Raw(name);
    return *text ? Value(text).As<bool>() : fallback;
  }
  Vec2 Pair(const char* name, Vec2 fallback = Vec2(0)) const {  // A single number is used for both axes.
    auto* text = Raw(name);
    if (!*text) return fallback;
    auto numbers = Value(text).As<std::vector<float>>();
    return numbers.empty() ? fallback : Vec2(numbers[0], numbers.back());
  }
  engine::Color Color(const char* name, engine::Color fallback = {}) const {
    auto* text = Raw(name);
    return *text ? Style::ColorOf(text, fallback) : fallback;
  }
  template <class Enum>
  Enum OneOf(const char* name, std::initializer_list<const char*> words, Enum fallback) const {
    std::string text = Text(name);
    int i = 0;
    for (auto* word : words) {
      if (text == word) return Enum(i);
      ++i;
    }
    if (!text.empty()) Log::Error(Elements::Where(node) + ": " + name + "=\"" + text + "\"");
    return fallback;
  }
  const pugi::xml_node& node;

 private:
  const Style::Attributes* looks[2];
};

constexpr float kMargin = 24, kLargestMirrored = 40;

// Positions the element by at, size, width, height, anchor, margin and pivot. Without a size it fills its
// parent, with `at` as the margin on both sides. If that is over 40, the far margin is 24.
Rectangle& Stand(Object& object, const Given& given, Vec2 natural = Vec2(0)) {
  auto& r = object.rectangle ? *object.rectangle : object.Add<Rectangle>();
  Vec2 size = given.Pair("size", natural);
  size = {given.Number("width", size.x), given.Number("height", size.y)};
  Vec2 at = given.Pair("at");
  std::string anchor = given.Text("anchor", "top left");
  auto names = [&](const char* word) { return anchor.find(word) != anchor.npos; };
  bool stretch = names("stretch");
  Vec2 point(names("left") ? 0 : names("right") ? 1 : 0.5f, names("top") ? 1 : names("bottom") ? 0 : 0.5f);
  auto margins = Value(given.Text("margin")).As<std::vector<float>>();  // left, top, right, bottom

  auto* parent = object.Parent() ? object.Parent()->rectangle : nullptr;
  auto* group = parent ? parent->Others().layout : nullptr;
  r.outsideLayout = given.Flag("free") || stretch;
  if (r.outsideLayout) group = nullptr;

  std::string element = given.node.name();
  bool hasOwnSize = element == "text" || element == "row" || element == "column" || element == "grid";

  r.pivot = given.Pair("pivot", Vec2(0.5f));
  for (int i = 0; i < 2; ++i) {
    if (size[i] > 0 && !stretch) {
      r.anchorMin[i] = r.anchorMax[i] = point[i];
      r.sizeDelta[i] = size[i];
      float inward = i == 0 ? (point.x == 1 ? -at.x : at.x) : (point.y == 0 ? at.y : -at.y);
      r.home[i] = inward + (r.pivot[i] - point[i]) * size[i];
    } else if (group && hasOwnSize && (group->kind == LayoutGroup::kRow) == (i == 0)) {
      r.anchorMin[i] = r.anchorMax[i] = point[i];  // It takes the size of its content.
      r.sizeDelta[i] = 0;
    } else {
      r.anchorMin[i] = 0, r.anchorMax[i] = 1;
      float first = at[i], last = at[i] <= kLargestMirrored ? at[i] : kMargin;
      if (!margins.empty()) {
        first = margins[std::min(size_t(i), margins.size() - 1)];
        last = margins.size() > 2 ? margins[std::min(size_t(i) + 2, margins.size() - 1)] : first;
      }
      float low = i == 0 ? first : last, high = i == 0 ? last : first;
      if (i == 0 ? point.x == 1 : point.y == 0) std::swap(low, high);
      r.sizeDelta[i] = -(low + high);
      r.home[i] = low - r.pivot[i] * (low + high);
    }
  }

  if (given.Has("alpha") || given.Has("blocks") || given.Has("takesTouch")) {
    auto& g = object.Add<CanvasGroup>();
    g.alpha = given.Number("alpha", 1);
    g.blocksRaycasts = given.Flag("blocks", true);
    g.interactable = given.Flag("takesTouch", true);
  }
  if (given.Has("mask")) object.Add<Mask>().fade = given.Number("mask");
  if (given.Has("dissolve")) object.Add<Dissolve>().factor = given.Number("dissolve");
  if (given.Flag("hitbox")) object.Add<HitBox>();
  if (given.Has("appear")) {  // "pop", "fade", or a start offset such as "left 440".
    auto& a = object.Add<Animator>();
    auto words = Value(given.Text("appear")).As<std::vector<std::string>>();
    float way = words.size() > 1 ? Value(words[1]).As<float>() : 440;
    static const std::map<std::string, Vec2> kFrom{
        {"left", {-1, 0}}, {"right", {1, 0}}, {"top", {0, 1}}, {"bottom", {0, -1}}};
    if (words[0] != "pop") a.fromScale = 1;
    if (auto from = kFrom.find(words[0]); from != kFrom.end())
      a.fromOffset = from->second * way, a.seconds = 0.33f;
    a.seconds = given.Number("appearSeconds", a.seconds);
    if (given.Flag("shown")) a.SetBool("Show", true), a.progress = 1;
  }
  return r;
}

Image& AddImage(Object& object, const Given& given, bool touch) {
  auto& image = object.Add<Image>();
  image.sprite = given.Text("sprite");
  if (given.Has("texture")) image.texture = Texture::Load(given.Text("texture"));
  image.color = given.Color("color");
  if (given.Has("colorBottom")) image.colorBottom = given.Color("colorBottom");
  image.raycastTarget = given.Flag("touch", touch);
  image.fill = given.OneOf("fill", {"", "horizontal", "right", "vertical", "radial"}, Image::kNone);
  image.fillAmount = given.Number("amount", 1);
  image.radius = given.Number("radius", -1);
  image.stroke = given.Number("stroke");
  image.blur = given.Number("blur");
  image.preserveAspect = given.Flag("aspect");
  if (given.Has("material")) image.material = Material::Named(given.Text("material"));
  if (given.Flag("shine")) {  // The material's "_Fire" positions a band of light.
    image.material = std::make_shared<Material>();
    image.material->shader = "shine";
  }
  return image;
}

// A control's label has attributes with the prefix "text", since `color` and `style` belong to its box.
Text& AddText(Object& object, const Given& given, bool isLabel, const char* style) {
  auto& text = object.Add<Text>();
  text.SetStyle(given.Text(isLabel ? "textStyle" : "style", style));
  text.color = given.Color(isLabel ? "textColor" : "color", text.color);
  text.fontSize = given.Number("fontSize", text.fontSize);
  text.minSize = given.Number("minSize", text.minSize);
  text.align = given.OneOf(isLabel ? "textAlign" : "align", {"left", "center", "right"}, Text::kLeft);
  text.verticalAlign = given.OneOf("valign", {"top", "middle", "bottom"}, Text::kMiddle);
  text.plain = given.Flag("plain");
  text.wrap = given.Flag("wrap", text.wrap);
  text.shrink = given.Flag("shrink", true);
  text.capitals = given.Flag("capitals");
  text.characterSpacing = given.Number("spacing");
  text.lineSpacing = given.Number("lineSpacing", 1);
  text.icon = given.Text("icon");
  text.iconSize = given.Number("iconSize");
  text.iconGap = given.Number("iconGap", text.iconGap);
  text.iconAbove = given.Flag("iconAbove");
  text.inset = given.Pair("inset");
  text.raycastTarget = given.Flag("touch", false);
  std::string words = given.Text("text");
  if (words.size() > 1 && words[0] == '@')
    text.SetKey(words.substr(1));
  else
    text.text = words;
  return text;
}

Object& Part(Object& owner, const char* name, Vec2 size, Vec2 anchor, Vec2 pivot = Vec2(0.5f),
             Vec2 home = Vec2(0)) {
  auto& part = Object::Create(owner.name + name, &owner);
  auto& r = part.Add<Rectangle>();
  r.anchorMin = r.anchorMax = anchor;
  r.pivot = pivot;
  r.home = home;
  r.sizeDelta = size;
  r.outsideLayout = true;
  return part;
}

template <class... Args>
void Call(Object& object, const Given& given, const char* name, Event<Args...>& event) {
  if (!given.Has(name)) return;
  auto handler = Elements::Handler(object, given.Text(name));
  event.Add([handler](Args... args) {
    if constexpr (sizeof...(Args) == 1)
      handler(Value(args...));
    else
      handler(Value());
  });
}

// `press` fires on a tap. Together with `release` it fires when the finger comes down, as a pedal needs.
void Events(Object& object, const Given& given, Control& control) {
  bool held = given.Has("release");
  Call(object, given, "press", held ? control.pressed : control.clicked);
  Call(object, given, "release", control.released);
  Call(object, given, "down", control.pressed);
  Call(object, given, "click", control.clicked);
  if (given.Has("drag")) {
    auto handler = Elements::Handler(object, given.Text("drag"));
    control.dragged.Add(
        [handler](Vec2 by) { handler(Value(std::to_string(by.x) + " " + std::to_string(by.y))); });
  }
  control.interactable = given.Flag("interactable", true);
  control.key = given.Text("key");
}

LayoutGroup& AddGroup(Object& object, const Given& given, LayoutGroup::Kind kind) {
  auto& g = object.Add<LayoutGroup>();
  g.kind = kind;
  g.spacing = given.Number("spacing", 8);
  auto padding = Value(given.Text("padding")).As<std::vector<float>>();  // left, top, right, bottom
  if (!padding.empty()) {
    float* sides[] = {&g.left, &g.top, &g.right, &g.bottom};
    for (size_t i = 0; i < 4; ++i) *sides[i] = padding[padding.size() > i ? i : i % padding.size()];
  }
  g.cell = given.Pair("cell", Vec2(100));
  g.columns = int(given.Number("columns"));
  g.align = given.OneOf("align", {"left", "center", "right"}, Text::kLeft);
  g.expand = given.Flag("expand");
  g.fitContent = given.Flag("fit");
  if (g.fitContent && !given.Has("pivot")) {  // It grows away from its starting corner.
    auto& r = *object.rectangle;
    Vec2 pivot(0, 1);
    r.home += (pivot - r.pivot) * r.sizeDelta;
    r.pivot = pivot;
  }
  return g;
}

void Teach(const char* name, void (*build)(Object&, const Given&)) {
  Elements::Teach(name, [build](Object& object, const pugi::xml_node& node) { build(object, Given(node)); });
}

bool TeachAll() {
  Teach("canvas", [](Object& object, const Given& given) {
    auto& r = object.Add<Rectangle>();
    r.sizeDelta = given.Pair("size", Canvas::kSize);
    auto& canvas = object.Add<Canvas>();
    canvas.sortingOrder = int(given.Number("order"));
    if (given.Flag("world")) canvas.mode = Canvas::kWorld;
    canvas.depthTest = given.Flag("depthTest");
    if (object.Parent() && object.Parent()->rectangle && !given.Flag("world")) Stand(object, given);
  });
  Teach("group", [](Object& object, const Given& given) { Stand(object, given); });
  Teach("panel", [](Object& object, const Given& given) {
    Stand(object, given);
    AddImage(object, given, true);
  });
  Teach("image", [](Object& object, const Given& given) {
    Stand(object, given);
    AddImage(object, given, false);
  });
  Teach("icon", [](Object& object, const Given& given) {
    Stand(object, given, Vec2(32));
    AddImage(object, given, false).sprite = given.Text("icon");
  });
  Teach("separator", [](Object& object, const Given& given) {
    Stand(object, given, {0, 2});
    AddImage(object, given, false);
  });
  Teach("progress", [](Object& object, const Given& given) {
    Stand(object, given, {0, 8});
    AddImage(object, given, false);
  });
  Teach("text", [](Object& object, const Given& given) {
    Stand(object, given);
    auto& text = AddText(object, given, false, "text");
    if (!given.Has("height") && !given.Has("size") && !given.Has("valign")) text.verticalAlign = Text::kTop;
    Call(object, given, "tap", text.linkTapped);
    if (given.Has("tap")) text.raycastTarget = true;
  });
  Teach("badge", [](Object& object, const Given& given) {
    Stand(object, given, {28, 28});
    AddImage(object, given, false);
    AddText(object, given, true, "badge").hug = 4;
  });
  // A box with a text, used for requirement lines, price tags and colour samples.
  for (auto* name : {"plate", "swatch"})
    Teach(name, [](Object& object, const Given& given) {
      Stand(object, given, {0, given.node.name() == std::string("plate") ? 56 : 0});
      AddImage(object, given, false);
      AddText(object, given, true, "text");
    });
  Teach("button", [](Object& object, const Given& given) {
    Stand(object, given, {0, 64});
    auto& image = AddImage(object, given, true);
    if (image.sprite.empty() && !image.texture) image.color.a = 0;  // The image then only catches touches.
    AddText(object, given, true, "button");
    Events(object, given, object.Add<Button>());
  });
  Teach("check", [](Object& object, const Given& given) {
    Stand(object, given, {0, 72});
    auto& text = AddText(object, given, true, "row");
    text.inset.y += 56;
    text.raycastTarget = true;
    auto& toggle = object.Add<Toggle>();
    auto& box = Part(object, "Box", Vec2(40), {1, 0.5f}, {1, 0.5f});
    toggle.box = box.Add<Image>();
    toggle.box->sprite = "checkbox";
    auto& mark = Part(box, "", Vec2(28), Vec2(0.5f)).Add<Image>();
    mark.object().name = object.name + "Mark";
    mark.sprite = "check";
    mark.color = Style::ColorOf("ink");
    toggle.mark = mark;
    toggle.isOn = given.Flag("on");
    Events(object, given, toggle);
    Call(object, given, "change", toggle.changed);
  });
  Teach("slider", [](Object& object, const Given& given) {
    auto& slider = object.Add<Slider>();
    slider.vertical = given.Flag("vertical");
    Stand(object, given, slider.vertical ? Vec2(64, 0) : Vec2(0, 64));
    auto& track = AddImage(object, given, true);
    track.fill = slider.vertical ? Image::kVertical : Image::kHorizontal;
    slider.fill = track;
    float size = given.Number("knob", 44);
    if (size > 0) {
      auto& knob = Part(object, "Knob", Vec2(size), Vec2(0.5f));
      knob.Add<Image>().sprite = "knob";
      knob.Get<Image>()->color = given.Color("knobColor", Style::ColorOf("white"));
      slider.knob = knob.rectangle;
    }
    slider.minValue = given.Number("min");
    slider.maxValue = given.Number("max", 1);
    slider.wholeNumbers = given.Flag("whole");
    slider.SetQuietly(given.Number("value"));
    Events(object, given, slider);
    Call(object, given, "change", slider.changed);
    Call(object, given, "end", slider.dragEnded);
    if (!given.Has("touch") && !given.Flag("interactable", true))
      track.raycastTarget = false, slider.offStrength = 1;
  });
  Teach("input", [](Object& object, const Given& given) {
    Stand(object, given, {0, 64});
    AddImage(object, given, true);
    auto& field = object.Add<InputField>();
    auto& text = Part(object, "Text", Vec2(0), Vec2(0));
    auto& r = *text.rectangle;
    r.anchorMax = Vec2(1);
    r.sizeDelta.x = -40;
    auto& label = text.Add<Text>();
    label.SetStyle(given.Text("textStyle", "row"));
    label.fontSize = given.Number("fontSize", 28);
    label.raycastTarget = false;
    field.label = label;
    field.cursor = Part(text, "Caret", {2, 34}, {0, 0.5f}).rectangle;
    field.cursor->object().Add<Image>().color = Style::Accent();
    field.text = given.Text("text");
    field.hint = given.Text("hint");
    field.characterLimit = int(given.Number("limit"));
    field.content = given.OneOf("content", {"text", "integer", "decimal", "alphanumeric", "password"},
                                InputField::kStandard);
    Events(object, given, field);
    Call(object, given, "change", field.changed);
    Call(object, given, "end", field.ended);
  });
  Teach("dropdown", [](Object& object, const Given& given) {
    Stand(object, given, {0, 64});
    AddImage(object, given, true);
    auto& text = AddText(object, given, true, "button");
    text.inset = {20, 48};
    auto& arrow = Part(object, "Arrow", Vec2(22), {1, 0.5f}, {1, 0.5f}, {-20, 0}).Add<Image>();
    arrow.sprite = "down";
    arrow.raycastTarget = false;
    auto& dropdown = object.Add<Dropdown>();
    dropdown.label = text;
    for (std::string all = given.Text("options"); !all.empty();) {
      auto end = all.find('|');
      dropdown.options.push_back(all.substr(0, end));
      all = end == all.npos ? "" : all.substr(end + 1);
    }
    dropdown.SetQuietly(int(given.Number("value")));
    Events(object, given, dropdown);
    Call(object, given, "change", dropdown.changed);
  });
  Teach("row", [](Object& object, const Given& given) {
    Stand(object, given);
    AddGroup(object, given, LayoutGroup::kRow);
  });
  Teach("column", [](Object& object, const Given& given) {
    Stand(object, given);
    AddGroup(object, given, LayoutGroup::kColumn);
  });
  Teach("grid", [](Object& object, const Given& given) {
    Stand(object, given);
    AddGroup(object, given, LayoutGroup::kGrid);
  });
  Teach("mask", [](Object& object, const Given& given) {
    Stand(object, given);
    object.Add<Mask>().fade = given.Number("fade");
  });
  Teach("polyline", [](Object& object, const Given& given) {
    Stand(object, given);
    auto& line = object.Add<Polyline>();
    auto numbers = Value(given.Text("points")).As<std::vector<float>>();
    for (size_t i = 0; i + 1 < numbers.size(); i += 2) line.points.push_back({numbers[i], numbers[i + 1]});
    line.thickness = given.Number("thickness", 4);
    line.color = given.Color("color");
    line.closed = given.Flag("closed");
    line.raycastTarget = given.Flag("touch");
  });
  // The children go into a column, row or grid that scrolls.
  Teach("scroll", [](Object& object, const Given& given) {
    Stand(object, given);
    object.Add<Image>().color.a = 0;
    object.Add<Mask>().fade = given.Number("fade", 32);
    auto& scroll = object.Add<ScrollView>();
    std::string way = given.Text("direction", "vertical");
    scroll.horizontal = way != "vertical";
    scroll.vertical = way != "horizontal";
    scroll.movement = given.OneOf("movement", {"clamped", "elastic", "free"}, ScrollView::kElastic);
    Call(object, given, "change", scroll.dragEnded);
    auto& content = Object::Create(given.Text("content", (object.name + "Content").c_str()), &object);
    auto& r = content.Add<Rectangle>();
    scroll.content = r;
    r.pivot = {0, 1};
    r.anchorMin = {0, scroll.horizontal ? 0 : 1}, r.anchorMax = {scroll.horizontal ? 0 : 1, 1};
    r.sizeDelta = given.Pair("contentSize");
    if (r.sizeDelta == Vec2(0)) {
      auto& group = AddGroup(content, given,
                             given.Has("cell")   ? LayoutGroup::kGrid
                             : scroll.horizontal ? LayoutGroup::kRow
                                                 : LayoutGroup::kColumn);
      group.fitContent = true;
    } else {
      r.anchorMin = r.anchorMax = {0, 1};
    }
    Elements::BuildChildren(content, given.node);
    if (given.Has("arrows")) Templates::Create(given.Text("arrows"), &object);
  });
  return true;
}
[[maybe_unused]] const bool taught = TeachAll();
}  // namespace
}  // namespace engine
