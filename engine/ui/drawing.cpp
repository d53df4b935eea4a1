#include "engine/graphics/camera.h"
#include "engine/ui/style.h"
#include "engine/ui/text_layout.h"
#include "engine/ui/walk.h"

namespace engine {
namespace {
constexpr Color kGround = Color::Hex(0x0F1013);
enum Kind { kShape, kGlyph, kPicture, kLight };

// A part of a rounded box, disc or ring, in the units of its rectangle.
struct Shape {
  Vec2 min, max;      // The visible part.
  Vec2 middle, half;  // The centre and half the size of the whole shape.
  float radius = 0, stroke = 0, soft = 0;
  float arcMiddle = 0, arcHalf = 0;
  Kind kind = kShape;
  Vec2 uvMin{0}, uvMax{0};
};

class Painter {
 public:
  Frame2D frame;
  float pixelsPerUnit = 1, canvasScale = 1;
  Vec2 margin{0};  // The screen's room beside, below and above the canvas.

  void Begin(Vec2 screen) {
    Vec2 around = Canvas::Around(screen);
    pixelsPerUnit = canvasScale = screen.x / around.x;
    margin = (around - Canvas::kSize) * 0.5f;
    frame.vertices.clear();
    frame.indices.clear();
    frame.batches.clear();
    frame.layers.clear();
  }

  void BeginCanvas(const Canvas& canvas) {
    bool world = canvas.mode == Canvas::kWorld;
    if (world || frame.layers.empty() || frame.layers.back().world) {
      frame.layers.push_back({uint32_t(frame.batches.size()), 0, world});
      auto& layer = frame.layers.back();
      layer.layer = canvas.object().layer;
      layer.depthTest = canvas.depthTest;
      if (world) layer.toWorld = canvas.object().ToWorld();
    }
    canvasScale = pixelsPerUnit;
    if (world) {
      auto camera = CameraOf(canvas);
      auto& object = canvas.object();
      float distance =
          camera ? glm::dot(object.Position() - camera->object().Position(), camera->object().Forward()) : 1;
      if (distance <= 0.01f) distance = 1e6f;
      float size = glm::length(Vec3(object.ToWorld()[0]));
      float perUnit = 360 / std::tan((camera ? camera->fieldOfView : 60) * kRadians / 2) / distance;
      canvasScale = std::clamp(Step(size * perUnit * pixelsPerUnit), 0.25f, 4.f);
    }
    frame.layers.back().pixel = 1 / canvasScale;
  }

  void Draw(const Place& place) {
    if (place.alpha <= 0.002f) return;
    auto& others = place.rectangle->Others();
    if (others.graphics.empty()) return;
    at = &place;
    effect = Vec4(0);
    if (others.dissolve && others.dissolve->enabled) {
      effect = Vec4(others.dissolve->factor, others.dissolve->edgeWidth, 0, 0);
      effectColor = others.dissolve->edge;
    }
    for (auto* graphic : others.graphics)
      if (auto* text = dynamic_cast<Text*>(graphic);
          text && text->hug >= 0 && (text->text.empty() || text->text == "0"))
        return;
    for (auto* graphic : others.graphics) {
      if (!graphic->enabled || graphic->color.a <= 0) continue;
      bool isOurs = graphic->material && graphic->material->shader == "shine";
      material = isOurs ? nullptr : graphic->material;
      picture = nullptr;
      SetEdges();
      effect.z = 0;
      if (auto* image = dynamic_cast<Image*>(graphic))
        Draw(*image);
      else if (auto* text = dynamic_cast<Text*>(graphic))
        Draw(*text);
      else if (auto* line = dynamic_cast<Polyline*>(graphic))
        Draw(*line);
    }
  }

 private:
  const Place* at = nullptr;
  Vec4 clip{0}, fade{0};
  Vec4 beyond{0};  // How far an image goes on past its left, lower, right and upper edge.
  std::shared_ptr<Material> material;
  std::shared_ptr<Texture> picture;
  Vec4 effect{0};
  Color effectColor;

  // Scaled text reuses the glyphs of a nearby size, so that an animation doesn't rasterise them every frame.
  static float Step(float scale) { return std::exp2(std::round(std::log2(std::max(scale, 1e-3f)) * 2) / 2); }

  bool IsVisible(Vec2 min, Vec2 max) const {
    Vec2 low(1e9f), high(-1e9f);
    for (Vec2 corner : {min, max, Vec2(min.x, max.y), Vec2(max.x, min.y)}) {
      Vec2 p = at->toCanvas(corner);
      low = glm::min(low, p), high = glm::max(high, p);
    }
    return low.x < at->clip.z && high.x > at->clip.x && low.y < at->clip.w && high.y > at->clip.y;
  }

  Batch2D& Batch(Batch2D::Boxes boxes) {
    auto& all = frame.batches;
    auto& layer = frame.layers.back();
    if (layer.batchCount) {
      auto& last = all.back();
      if (last.material == material && last.boxes == boxes &&
          (!picture || !last.texture || last.texture == picture) && last.clip == clip && last.fade == fade &&
          last.effect == effect && (effect.x <= 0 || last.effectColor == effectColor)) {
        if (picture) last.texture = picture;
        return last;
      }
    }
    Batch2D next;
    next.first = uint32_t(frame.indices.size());
    next.texture = picture;
    next.material = material;
    next.boxes = boxes;
    next.clip = clip, next.fade = fade;
    next.effect = effect, next.effectColor = effectColor;
    all.push_back(next);
    ++layer.batchCount;
    return all.back();
  }

  static uint8_t Byte(float f) { return uint8_t(Clamp01(f) * 255 + 0.5f); }
  void Put(Vertex2D& v, Color c) const {
    c = c * at->tint;
    if (at->strength < 1) c = Lerp(kGround, c, at->strength).Alpha(c.a);
    v.color[0] = Byte(c.r), v.color[1] = Byte(c.g), v.color[2] = Byte(c.b),
    v.color[3] = Byte(c.a * at->alpha);
  }

  // The corners are lower left, lower right, upper right and upper left.
  Vertex2D* Quad(Batch2D::Boxes boxes = Batch2D::kMixed) {
    auto& batch = Batch(boxes);
    uint32_t first = uint32_t(frame.vertices.size());
    for (uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) frame.indices.push_back(first + i);
    batch.count += 6;
    frame.vertices.resize(first + 4);
    return &frame.vertices[first];
  }

  // `lower` and `upper` are the colours at the bottom and top of the visible part; with `across`, left and
  // right.
  void Add(const Shape& s, Color lower, Color upper, bool across = false) {
    if (s.max.x <= s.min.x || s.max.y <= s.min.y) return;
    Vec2 low = s.min, high = s.max, uvLow = s.uvMin, uvHigh = s.uvMax;
    Vec2 perUnit = (uvHigh - uvLow) / (high - low);
    constexpr float kLarge = 20000;  // Smaller boxes aren't worth a draw call of their own.
    bool isPlain = int(s.kind) == 0 && s.arcHalf <= 0 && (high.x - low.x) * (high.y - low.y) > kLarge;
    bool isSharp = isPlain && s.radius + s.stroke + s.soft <= 0 && IsUpright();
    // One more pixel for the antialiased edge.
    float edge = isSharp ? 0 : 1 / canvasScale / std::max(0.05f, glm::length(at->toCanvas.x));
    for (int i = 0; i < 2; ++i) {
      if (low[i] <= s.middle[i] - s.half[i]) low[i] -= edge, uvLow[i] -= edge * perUnit[i];
      if (high[i] >= s.middle[i] + s.half[i]) high[i] += edge, uvHigh[i] += edge * perUnit[i];
    }
    Vertex2D* v = Quad(isSharp ? Batch2D::kSharp : isPlain ? Batch2D::kPlain : Batch2D::kMixed);
    const Vec2 corners[] = {low, {high.x, low.y}, high, {low.x, high.y}};
    const Vec2 uvs[] = {uvLow, {uvHigh.x, uvLow.y}, uvHigh, {uvLow.x, uvHigh.y}};
    for (int i = 0; i < 4; ++i) {
      v[i].position = at->toCanvas(corners[i]);
      v[i].uv = uvs[i];
      v[i].local = corners[i] - s.middle;
      v[i].shape = Vec4(s.half, s.radius, s.stroke);
      v[i].look = Vec4(float(s.kind), s.soft, s.arcMiddle, s.arcHalf);
      Put(v[i], (across ? i == 1 || i == 2 : i >= 2) ? upper : lower);
    }
  }

  bool EndsAtCanvas(int edge) const {
    const float ends[] = {0, 0, Canvas::kSize.x, Canvas::kSize.y};
    return margin[edge % 2] > 0 && at->canvas->mode == Canvas::kScreen && at->clip[edge] == ends[edge];
  }

  // Within a larger screen, a panel that slides out fades in a strip along the canvas.
  void SetEdges() {
    constexpr float kStrip = 24;
    clip = at->clip, fade = at->fade, beyond = Vec4(0);
    for (int i = 0; i < 4; ++i)
      if (EndsAtCanvas(i)) {
        fade[i] = std::min(kStrip, margin[i % 2]);
        clip[i] += i < 2 ? -fade[i] : fade[i];
      }
  }

  // What spans the canvas, such as the dark behind a popup or a bar, goes on to the edges of the screen.
  void FindBeyond() {
    constexpr float kNear = 0.5f;
    if (margin == Vec2(0) || !IsUpright()) return;
    Vec2 low = at->toCanvas({0, 0}), high = Canvas::kSize - low - at->size;
    if (std::max(low.x, high.x) > kNear && std::max(low.y, high.y) > kNear) return;
    const float gaps[] = {low.x, low.y, high.x, high.y};
    for (int i = 0; i < 4; ++i) {
      if (gaps[i] > kNear || !EndsAtCanvas(i)) continue;
      float room = margin[i % 2];
      beyond[i] = std::max(gaps[i] + room, 0.f);
      clip[i] = at->clip[i] + (i < 2 ? -room : room);
      fade[i] = 0;
    }
  }
  void Spread(Shape& s) const {
    s.min -= Vec2(beyond.x, beyond.y), s.max += Vec2(beyond.z, beyond.w);
    s.middle += Vec2(beyond.z - beyond.x, beyond.w - beyond.y) * 0.5f;
    s.half += Vec2(beyond.x + beyond.z, beyond.y + beyond.w) * 0.5f;
  }

  void Draw(const Image& image) {
    if (!IsVisible({0, 0}, at->size)) return;
    FindBeyond();
    auto& source = image.source;
    if (source.name != image.sprite || !source.isKnown) {
      source = {image.sprite, Style::Made(image.sprite), 0, nullptr, true};
      if (!source.made && !image.sprite.empty() && !image.texture) {
        source.icon = Fonts::Icon(image.sprite);
        if (!source.icon) source.texture = Texture::Load(image.sprite);
      }
    }
    if (auto& texture = image.texture ? image.texture : source.texture)
      DrawPicture(image, texture);
    else if (source.icon)
      DrawIcon(source.icon, image.color, image.stroke);
    else
      DrawMade(image, source.made ? *static_cast<const Style::Sprite*>(source.made) : Style::Sprite());
  }

  void DrawPicture(const Image& image, const std::shared_ptr<Texture>& texture) {
    picture = texture;
    effect.z = image.blur;
    Vec2 size = at->size;
    if (image.preserveAspect && texture->width > 0 && texture->height > 0) {
      Vec2 own = Vec2(texture->width, texture->height) * (image.uvMax - image.uvMin);
      size = own * std::min(size.x / own.x, size.y / own.y);
    }
    Shape s;
    s.min = (at->size - size) * 0.5f, s.max = s.min + size;
    s.middle = at->size * 0.5f, s.half = size * 0.5f;
    s.radius = std::min(std::max(0.f, image.radius), std::min(s.half.x, s.half.y));
    s.kind = kPicture;
    s.uvMin = {image.uvMin.x, image.uvMax.y},
    s.uvMax = {image.uvMax.x, image.uvMin.y};  // Texture rows run from the top.
    Fill(image, s);
    if (texture->target)
      Spread(s);  // The 3D view has the shape of the screen.
    else if (beyond != Vec4(0) && !image.preserveAspect)
      Cover(s);
    Add(s, image.color, image.color);
  }

  // A picture that spans the canvas grows until it covers the screen, and keeps its proportions.
  void Cover(Shape& s) const {
    Vec2 before = s.half;
    Spread(s);
    Vec2 growth = s.half / before, shown = growth / std::max(growth.x, growth.y);
    Vec2 middle = (s.uvMin + s.uvMax) * 0.5f;
    s.uvMin = middle + (s.uvMin - middle) * shown, s.uvMax = middle + (s.uvMax - middle) * shown;
  }

  // Crops the shape to the image's fill amount.
  static void Fill(const Image& image, Shape& s) {
    if (image.fill == Image::kNone) return;
    float share = Clamp01(image.fillAmount);
    Vec2 min = s.min, max = s.max, uvMin = s.uvMin, uvMax = s.uvMax;
    auto cut = [&](int axis, bool fromEnd) {
      float at = fromEnd ? 1 - share : share;
      (fromEnd ? s.min : s.max)[axis] = min[axis] + (max[axis] - min[axis]) * at;
      (fromEnd ? s.uvMin : s.uvMax)[axis] = uvMin[axis] + (uvMax[axis] - uvMin[axis]) * at;
    };
    if (image.fill == Image::kHorizontal) cut(0, false);
    if (image.fill == Image::kHorizontalFromRight) cut(0, true);
    if (image.fill == Image::kVertical) cut(1, false);
    if (image.fill == Image::kRadial && share < 1) {
      s.arcHalf = std::max(share * kPi, 1e-4f);
      s.arcMiddle = share * kPi;
      if (share <= 0) s.max = s.min;
    }
  }

  // A dark back, wider by `stroke` on each side, keeps icons apart that lie over each other.
  void DrawIcon(uint32_t icon, Color color, float stroke) {
    float side = std::min(at->size.x, at->size.y);
    Vec2 corner = (at->size - side) * 0.5f + Vec2(0, side);
    float scale = RasterScale();
    constexpr int kCopies = 8;
    for (int i = 0; stroke > 0 && i < kCopies; ++i) {
      float turn = float(i) * 2 * kPi / kCopies;
      DrawCell(Fonts::Draw(Fonts::kIconBacks, icon, side * scale),
               corner + stroke * Vec2(std::cos(turn), std::sin(turn)), scale,
               StyleColor{"surface"}.Alpha(color.a));
    }
    DrawCell(Fonts::Draw(Fonts::kIcons, icon, side * scale), corner, scale, color);
  }

  void DrawMade(const Image& image, const Style::Sprite& look) {
    Vec2 size = at->size;
    if (look.cells > 0) return DrawChequers(look.cells, image.color);
    Shape s;
    s.half = size * 0.5f;
    if (look.height > 0)
      s.half[size.y > size.x ? 0 : 1] = look.height * 0.5f;  // For an upright bar this is its width.
    s.middle = size * 0.5f;
    float round = std::min(s.half.x, s.half.y);
    s.radius = image.radius >= 0 ? std::min(image.radius, round)
               : look.round      ? round
                                 : std::min(look.radius, round);
    s.stroke = image.stroke > 0 ? image.stroke : look.stroke;
    s.soft = std::min(look.soft, round);
    s.min = s.middle - s.half, s.max = s.middle + s.half;

    if (look.segments > 0) return DrawSegments(image, look, s);
    if (look.flatBottom) {  // The lower corners are moved out of the visible part.
      s.middle.y -= s.radius * 0.5f;
      s.half.y += s.radius * 0.5f;
    }
    if (look.under.a > 0) {
      Shape under = s;
      under.half += look.rim, under.min -= look.rim, under.max += look.rim, under.radius += look.rim;
      Color c = look.under.Alpha(look.under.a * image.color.a);
      Add(under, c, c);
    }
    Shape whole = s;
    Fill(image, s);
    int along = image.fill == Image::kVertical ? 1 : 0;
    if (look.round && s.stroke <= 0 && image.fill != Image::kNone && image.fill != Image::kRadial) {
      // A bar keeps its round end, and is never shorter than it is wide.
      if (image.fillAmount <= 0) return;
      float length = std::max(s.max[along] - s.min[along], whole.half[1 - along] * 2);
      if (image.fill == Image::kHorizontalFromRight)
        s.min.x = s.max.x - length;
      else
        s.max[along] = s.min[along] + length;
      s.middle[along] = (s.min[along] + s.max[along]) * 0.5f;
      s.half[along] = length * 0.5f;
    }
    Spread(s);
    if (image.colorBottom.r >= 0) {
      Add(s, image.colorBottom, image.color);
    } else {
      int axis = look.across ? 0 : 1;
      constexpr float kFar = 10;  // Past its ends, a gradient keeps its colour.
      int count = int(look.stops.size()), more = beyond != Vec4(0);
      for (int i = -more; i + 1 < count + more; ++i) {
        auto a = look.stops[size_t(std::max(i, 0))], b = look.stops[size_t(std::min(i + 1, count - 1))];
        if (i < 0) a.place = -kFar;
        if (i + 1 == count) b.place = kFar;
        if (b.place <= a.place) continue;
        // Gradient stops run from the top or the left. The shape may cover only part of the span between two
        // stops.
        auto place = [&](float p) {
          return whole.min[axis] + (whole.max[axis] - whole.min[axis]) * (axis ? 1 - p : p);
        };
        float from = place(axis ? b.place : a.place), to = place(axis ? a.place : b.place);
        Shape part = s;
        part.min[axis] = std::max(s.min[axis], from), part.max[axis] = std::min(s.max[axis], to);
        if (part.max[axis] <= part.min[axis]) continue;
        auto color = [&](float p) {
          float t = (p - from) / (to - from);
          return Lerp(axis ? b.color : a.color, axis ? a.color : b.color, t) * image.color;
        };
        Add(part, color(part.min[axis]), color(part.max[axis]), look.across);
      }
    }
    if (look.marker > 0 && IsAccent(image.color)) {
      Shape marker;
      marker.min = {12, 2}, marker.max = {size.x - 12, 2 + look.marker};
      marker.middle = (marker.min + marker.max) * 0.5f;
      marker.half = (marker.max - marker.min) * 0.5f;
      marker.radius = look.marker * 0.5f;
      Add(marker, image.color, image.color);
    }
    if (image.material && image.material->shader == "shine") Shine(*image.material, whole);
  }

  static bool IsAccent(Color c) {
    Color a = Style::Accent();
    return std::abs(c.r - a.r) + std::abs(c.g - a.g) + std::abs(c.b - a.b) < 0.02f;
  }

  // Draws a band of light. The material's offset "_Fire" moves it from one side (0) to the other (1).
  void Shine(const Material& material, Shape s) {
    auto offset = material.vectors.find("_Fire");
    if (offset == material.vectors.end() || offset->second.x == 0) return;
    float x = offset->second.x, width = s.half.x * 2 + 96;
    float middle = s.min.x - 48 + width * (x < 0 ? 1 + x : x);
    s.kind = kLight;
    s.uvMin = Vec2((s.min.x - middle) / 48, 0), s.uvMax = Vec2((s.max.x - middle) / 48, 0);
    Color white(1, 1, 1, 0.16f);
    Add(s, white, white);
  }

  void DrawChequers(float cell, Color color) {
    int columns = int(at->size.x / cell + 0.5f), rows = int(at->size.y / cell + 0.5f);
    for (int y = 0; y < rows; ++y)
      for (int x = 0; x < columns; ++x) {
        Shape s;
        s.min = Vec2(float(x) * cell, at->size.y - float(y + 1) * cell), s.max = s.min + cell;
        s.middle = s.min + cell * 0.5f, s.half = Vec2(cell * 0.5f);
        if ((x + y) % 2 == 0) Add(s, color, color);
      }
  }

  void DrawSegments(const Image& image, const Style::Sprite& look, const Shape& whole) {
    float gap = std::clamp(whole.half.y * 0.6f, look.gap, look.gap * 1.5f);
    float width = (whole.half.x * 2 - gap * float(look.segments - 1)) / float(look.segments);
    float filled = image.fill == Image::kNone ? 1 : image.fillAmount;
    for (int i = 0; i < look.segments; ++i) {
      Shape s = whole;
      s.min.x = whole.min.x + float(i) * (width + gap), s.max.x = s.min.x + width;
      s.middle.x = s.min.x + width * 0.5f, s.half.x = width * 0.5f;
      bool isFull = (float(i) + 0.5f) / float(look.segments) < filled;
      Color c = isFull ? image.color : look.under.Alpha(look.under.a * image.color.a);
      if (c.a > 0) Add(s, c, c);
    }
  }

  // --- text

  bool IsUpright() const {
    return at->canvas->mode == Canvas::kScreen && at->toCanvas.x == Vec2(1, 0) &&
           at->toCanvas.y == Vec2(0, 1);
  }
  float RasterScale() const {
    float own = glm::length(at->toCanvas.x);
    return std::abs(own - 1) < 0.25f ? canvasScale : canvasScale * Step(own);
  }
  // Returns the transform to an upper left corner, snapped to a whole pixel unless the object is scaled.
  Affine Snapped(Vec2 corner) const {
    Affine a = at->toCanvas;
    a.origin = a(corner);
    if (IsUpright()) a.origin = glm::round(a.origin * canvasScale) / canvasScale;
    return a;
  }

  void DrawCell(const Fonts::Cell& cell, Vec2 corner, float scale, Color color) {
    AddGlyph(Snapped(corner), cell.min / scale, (cell.min + cell.size) / scale, cell.uvMin, cell.uvMax,
             color);
  }

  // `min` and `max` count from the upper left corner, y down.
  void AddGlyph(const Affine& a, Vec2 min, Vec2 max, Vec2 uvMin, Vec2 uvMax, Color color) {
    Vertex2D* v = Quad();
    const Vec2 corners[] = {{min.x, -max.y}, {max.x, -max.y}, {max.x, -min.y}, {min.x, -min.y}};
    const Vec2 uvs[] = {{uvMin.x, uvMax.y}, uvMax, {uvMax.x, uvMin.y}, uvMin};
    Put(v[0], color);
    for (int i = 0; i < 4; ++i) {
      v[i].position = a(corners[i]);
      v[i].uv = uvs[i];
      v[i].look = Vec4(float(kGlyph), 0, 0, 0);
      std::copy_n(v[0].color, 4, v[i].color);
    }
  }

  void Draw(const Text& text) {
    if (text.text.empty() && text.icon.empty()) return;
    if (!IsVisible(Vec2(-40), at->size + 40.f)) return;
    auto& layout = TextLayout::Of(text, at->size, text.layout);
    float scale = RasterScale();
    layout.Draw(scale);
    Affine a = Snapped({0, at->size.y});
    for (auto& q : layout.quads) {
      if (q.index >= text.maxVisibleCharacters) continue;
      AddGlyph(a, q.min, q.max, q.uvMin, q.uvMax,
               q.tinted ? q.color.Alpha(q.color.a * text.color.a) : text.color);
    }
  }

  // --- lines

  void Draw(const Polyline& line) {
    auto points = line.points;
    if (line.closed && points.size() > 2) points.push_back(points[0]);
    points.erase(
        std::unique(points.begin(), points.end(), [](Vec2 a, Vec2 b) { return glm::distance(a, b) < 0.01f; }),
        points.end());
    size_t n = points.size();
    if (n < 2) return;
    float half = line.thickness * 0.5f, reach = half + 1 / canvasScale;
    auto direction = [&](size_t i) { return glm::normalize(points[i + 1] - points[i]); };
    for (size_t i = 0; i + 1 < n; ++i) {
      Vec2 along = direction(i), side(-along.y, along.x);
      float length = glm::distance(points[i], points[i + 1]);
      // Gentle bends share a mitred joint, so that nothing is drawn twice. Sharp bends and the ends are
      // round.
      auto joint = [&](size_t at, bool isEnd) {
        bool first = at == 0, last = at + 1 == n;
        if ((first || last) && !line.closed) return std::pair(false, Vec2(0));
        Vec2 other = isEnd ? direction(last ? 0 : at) : direction(first ? n - 2 : at - 1);
        float bend = glm::dot(along, other);
        if (bend < 0.5f) return std::pair(false, Vec2(0));
        Vec2 middle = glm::normalize(side + Vec2(-other.y, other.x));
        return std::pair(true, middle / glm::dot(middle, side));
      };
      auto [fromSlanted, from] = joint(i, false);
      auto [toSlanted, to] = joint(i + 1, true);
      // A segment is a long rounded box, which extends past the quad at a mitred end.
      float left = fromSlanted ? 1e4f : half, right = toSlanted ? 1e4f : half;
      Vec2 boxHalf((length + left + right) * 0.5f, half);
      float middle = (length + right - left) * 0.5f;
      Vertex2D* v = Quad();
      for (int k = 0; k < 4; ++k) {
        bool end = k == 1 || k == 2;
        float across = k < 2 ? -reach : reach;
        Vec2 p = points[i + size_t(end)];
        if (end ? toSlanted : fromSlanted)
          p += (end ? to : from) * across;
        else
          p += side * across + along * (end ? reach : -reach);
        v[k].position = at->toCanvas(p);
        v[k].local = Vec2(glm::dot(p - points[i], along) - middle, across);
        v[k].shape = Vec4(boxHalf, fromSlanted && toSlanted ? 0 : half, 0);
        v[k].look = Vec4(0);
        Put(v[k], line.color);
      }
    }
  }
};
}  // namespace

const Frame2D& BuildInterface(Vec2 screen) {
  static auto& painter = *new Painter;
  // A full atlas is cleared, and then everything is drawn again.
  for (int attempt = 0; attempt < 3; ++attempt) {
    int generation = Fonts::generation;
    painter.Begin(screen);
    WalkCanvases(
        [&](const Canvas& canvas) {
          painter.BeginCanvas(canvas);
          return true;
        },
        [&](const Place& place) { painter.Draw(place); });
    if (generation == Fonts::generation) break;
  }
  Fonts::HandOver(painter.frame.atlas);
  return painter.frame;
}
}  // namespace engine
