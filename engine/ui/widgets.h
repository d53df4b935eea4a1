#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/graphics/material.h"
#include "engine/ui/rectangle.h"

namespace engine {
struct TextLayout;
struct Typed;

// Whatever is drawn on a canvas.
class Graphic : public Component {
 public:
  Color color;
  bool raycastTarget = true;  // catches touches
  std::shared_ptr<Material> material;
};

// A sprite: an icon ("race"), a shape from content/style.xml ("plate", "solid", "panel", "disc", "ring"), or
// a texture path. Without one it is a plain box.
class Image : public Graphic {
 public:
  std::string sprite;
  std::shared_ptr<Texture> texture;  // instead of a sprite
  enum Fill { kNone, kHorizontal, kHorizontalFromRight, kVertical, kRadial } fill = kNone;
  float fillAmount = 1;
  bool preserveAspect = false;
  float radius = -1;            // corner radius of made sprites; -1: the sprite's own
  Color colorBottom{-1, 0, 0};  // with r >= 0: a vertical gradient from color to this
  Vec2 uvMin{0}, uvMax{1};      // part of the texture, from its upper left corner
  float blur = 0;               // of the texture, in canvas units
  float stroke = 0;             // only a frame of that width; around an icon: a dark rim

  struct Source {
    std::string name;
    const void* made = nullptr;
    uint32_t icon = 0;
    std::shared_ptr<Texture> texture;
    bool isKnown = false;
  };
  mutable Source source;  // What `sprite` resolved to.
};

// Everything that decides a text's layout.
struct TextLook {
  std::string text;  // with tags: color, #RRGGBB, size, b, sub, sup, lowercase, uppercase, sprite=N, link
  std::string style = "text";  // of content/style.xml: face, size, line height, colour
  float fontSize = 24;
  enum Align { kLeft, kCenter, kRight } align = kLeft;
  enum VerticalAlign { kTop, kMiddle, kBottom } verticalAlign = kMiddle;
  bool plain = false;  // For the player's input: tags are not parsed.
  bool wrap = true;
  bool shrink = true;  // It shrinks to 70 %, but not below 18, and then ends in an ellipsis.
  float minSize = 0;   // Overrides that limit.
  bool capitals = false;
  float characterSpacing = 0, lineSpacing = 1;
  std::string icon;                  // stands before the text, or above it, and moves with it
  float iconSize = 0, iconGap = 12;  // 0: as high as the font
  bool iconAbove = false;
  Vec2 inset{0};  // free room at the left and right edge
  bool operator==(const TextLook&) const = default;
};

class Text : public Graphic, public TextLook {
 public:
  using Look = TextLook;
  void SetStyle(const std::string& style);  // also takes the style's size and colour
  int maxVisibleCharacters = 1 << 20;
  // With 0 or more it is a badge: as wide as the text plus this margin, and hidden for "" and "0".
  float hug = -1;
  std::string key;  // text="@Garage" in a scene file: follows the language
  void SetKey(const std::string& key);
  Vec2 PreferredSize(float width = 0) const;
  std::string LinkAt(Vec2 canvasPoint) const;
  Event<std::string> linkTapped;

  // Translates a key. Until the texts are loaded, the key itself is shown.
  static std::function<std::string(const std::string& key)> translate;
  static void RetranslateAll();                        // after a change of the language
  static std::string Words(const std::string& given);  // "@Key" is translated.

  mutable std::shared_ptr<TextLayout> layout, measured;  // The layouts last drawn and last measured.

 private:
  std::string translated;
};

// Anything that is touched. What a finger presses is the topmost raycast target under it, or its nearest
// control.
class Control : public Component {
 public:
  bool interactable = true;
  std::string key;  // A key that taps it whenever a finger could, and nothing in front of it has the same.
  float offStrength = 0.4f;     // The strength of its colours while it is disabled.
  bool IsInteractable() const;  // Its canvas groups count, too.
  Event<> pressed, released, clicked;
  bool isPressed = false;
  // Drag in canvas units, y up; `dragged` needs the threshold of 10 units to be passed first.
  Event<> dragBegan, dragEnded;
  Event<Vec2> dragged;
  Vec2 pointer{0};        // where its finger is, canvas units, y up
  float pressAmount = 0;  // 0..1, follows isPressed softly
  float shownFor = 0;     // seconds for which it could have been pressed

  // The interface calls these; `canvasPoint` counts from the lower left.
  virtual void OnPress(Vec2 canvasPoint) {}
  virtual void OnDrag(Vec2 canvasPoint, Vec2 delta) {}
  virtual void OnRelease(bool canceled) {}
  virtual void OnClick() {}
  virtual void OnFrame(float seconds) {}         // in the first phase of a frame, while it is active
  virtual void ShowState() {}                    // Updates its parts from its value before drawing.
  virtual bool WantsDrag(Vec2 direction) const;  // false: a scroll view around it may take the finger over

 protected:
  void OnAttach() override;
  void OnDetach() override;
};

class Button : public Control {
 public:
  Color pressedTint{0.82f, 0.82f, 0.82f};
  float pressedScale = 0.96f;
};

class Toggle : public Control {
 public:
  bool isOn = false;
  Event<bool> changed;
  void Set(bool value);  // raises changed
  void SetQuietly(bool value);
  Ref<Image> box;     // accent while on
  Ref<Graphic> mark;  // shown while on
  void OnClick() override { Set(!isOn); }
  void ShowState() override;
};

class Slider : public Control {
 public:
  float value = 0, minValue = 0, maxValue = 1;
  bool wholeNumbers = false, vertical = false;
  Event<float> changed;
  void Set(float value);  // clamps; raises changed when the value differs
  void SetQuietly(float value);
  // Where there is no choice, it shows that nothing more is to be had.
  float Normalized() const { return maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 1; }
  Ref<Image> fill;  // their fill and place follow the value
  Ref<Rectangle> knob;
  void OnPress(Vec2 canvasPoint) override;
  void OnClick() override;
  void OnDrag(Vec2 canvasPoint, Vec2 delta) override;
  void OnRelease(bool canceled) override;
  void ShowState() override;
  bool WantsDrag(Vec2 direction) const override;

 private:
  bool Put(float value);
  void Follow(Vec2 canvasPoint);
  float valueBefore = 0;
};

class ScrollView : public Control {
 public:
  Ref<Rectangle> content;
  bool horizontal = false, vertical = true;
  enum Movement { kClamped, kElastic, kUnrestricted } movement = kElastic;
  float inertia = 0.135f;
  Vec2 velocity{0};
  Vec2 normalizedPosition() const;  // (0, 0) bottom left, (1, 1) top right
  void SetNormalizedPosition(Vec2 p);
  void ScrollBy(Vec2 by);  // no further than its ends
  bool IsGliding() const;  // too fast for a finger to aim at its content
  Vec4 Hidden() const;     // Returns how much content is hidden at the left, bottom, right and top.
  ScrollView() { offStrength = 1; }
  Event<Vec2> moved;
  void OnPress(Vec2 canvasPoint) override;
  void OnDrag(Vec2 canvasPoint, Vec2 delta) override;
  void OnRelease(bool canceled) override;
  void OnFrame(float seconds) override;
  bool WantsDrag(Vec2 direction) const override;

 private:
  Rectangle::Bounds ContentBounds() const;  // in units of the view, from its lower left corner
  Vec2 Overshoot(Vec2 move) const;          // Returns how far that move would pass the content's ends.
  void Move(Vec2 by);
  Vec2 way{0};  // The drag in this frame.
};

class InputField : public Control {
 public:
  std::string text;
  int characterLimit = 0;  // 0: none
  enum Content { kStandard, kIntegerNumber, kDecimalNumber, kAlphanumeric, kPassword } content = kStandard;
  Event<std::string> changed, ended;
  bool isFocused = false;
  static Ref<InputField> focused;  // the one that is being typed into
  void Activate();
  void Deactivate();
  void Set(std::string value);
  Ref<Text> label;  // shows the text, or `hint` while there is none
  Ref<Rectangle> cursor;
  std::string hint;
  size_t caret = 0, anchor = 0;  // in bytes; what lies between them is selected
  void Take(const Typed& typed);
  void OnClick() override;
  void OnFrame(float seconds) override;
  void ShowState() override;

 private:
  bool HasLines() const { return label && label->wrap; }
  void Type(const std::string& typed);
  void Edit(const std::string& key, bool selects);
  void ActivateNext();                     // on the same panel
  std::string Shown(size_t length) const;  // that many bytes of the text, as they are seen
  size_t CaretAt(Vec2 canvasPoint) const;
  float blink = 0, sinceClick = 1;  // seconds
};

class Dropdown : public Control {
 public:
  std::vector<std::string> options;
  int value = 0;
  Event<int> changed;
  void Set(int value);
  void SetQuietly(int value);
  Ref<Text> label;
  void OnClick() override;  // opens or closes its list
  void OnFrame(float seconds) override;
  void ShowState() override;

 private:
  Ref<Object> list;
};

// Sets the opacity and interactivity of everything below it.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool interactable = true, blocksRaycasts = true, ignoreParentGroups = false;
};

// Arranges its children: rows, columns and grids. A child that stretches along the group shares the free
// room; one without a size is as large as its text; one that isn't active takes no room.
class LayoutGroup : public Component {
 public:
  enum Kind { kRow, kColumn, kGrid } kind = kColumn;
  float spacing = 8, left = 0, right = 0, top = 0, bottom = 0;
  Vec2 cell{100};   // grids
  int columns = 0;  // grids; 0: as many as fit
  Text::Align align = Text::kLeft;
  bool expand = false;      // children share the free room
  bool fitContent = false;  // the group's own size follows its children
  void Rebuild();           // Lays it out now instead of at the next frame.

 private:
  Vec2 Natural(Rectangle& child, Vec2 room) const;
  Vec2 Needed(Vec2 size) const;
  int Across(float width) const;  // columns of a grid
};

// A line through points in the rectangle's own units (y up from its lower left corner).
class Polyline : public Graphic {
 public:
  std::vector<Vec2> points;
  float thickness = 4;
  bool closed = false;
};

// Everything on a canvas is drawn in tree order, canvases by their order. In the world, one unit of the
// canvas is one unit of its object's scale.
class Canvas : public Component {
 public:
  int sortingOrder = 0;
  enum Mode { kScreen, kWorld } mode = kScreen;
  bool depthTest = false;  // In the world, nearer geometry hides it.
  static constexpr Vec2 kSize{1280, 720};
  // Returns the size of a screen in canvas units. One of another shape has room beside or above the canvas,
  // which stays in the middle.
  static Vec2 Around(Vec2 screen) { return screen / std::min(screen.x / kSize.x, screen.y / kSize.y); }

 protected:
  void OnAttach() override;
  void OnDetach() override;
};

// Clips what is drawn and touched below it.
class Mask : public Component {
 public:
  float fade = 0;  // lists fade out over their last pixels
};

// An area that takes touches of the 3D view without being drawn.
class HitBox : public Component {
 public:
  Vec2 size{0}, offset{0};  // (0, 0): as its rectangle; offset of its middle from the rectangle's pivot
  static Ref<HitBox> At(Vec2 canvasPointTopLeft);
};

// A named flag ("Show") that blends between two states of opacity, scale and position.
class Animator : public Component {
 public:
  void SetBool(const std::string& flag, bool value);
  bool GetBool(const std::string& flag) const;
  void Play();  // from the start to "shown"
  float fromScale = 0.92f, fromAlpha = 0, seconds = 0.2f;
  Vec2 fromOffset{0};
  bool unscaled = true;
  float progress = 0;
  std::vector<std::pair<std::string, bool>> flags;
  float Shown() const { return 1 - (1 - progress) * (1 - progress) * (1 - progress); }

 protected:
  void OnAttach() override;
  void OnDetach() override;
};

// Dissolves the object's image: 0 leaves it whole, 1 removes it.
class Dissolve : public Component {
 public:
  float factor = 0;
  Color edge{0, 0.79f, 1};
  float edgeWidth = 0.06f;
};

struct Interface {
  static void Frame();  // touches and typing; the engine calls it in the first phase of every frame
  inline static float dragThreshold = 10;              // canvas units that a finger may stray before it drags
  static Ref<Object> At(Vec2 canvasPointTopLeft);      // Returns what a finger there would touch.
  static std::string WhyUntouchable(Object& control);  // "" when a finger at its middle reaches it
  static Vec2 MiddleOf(Object& control);               // canvas units from the top left
  static bool Answers(Vec2 canvasPointTopLeft);        // Returns whether a press there is heard; see costs.h.
  static bool IsPointerOver();  // some touch is on the interface and not on the 3D view
};
}  // namespace engine
