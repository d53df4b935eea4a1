/*
 * Places the children of layout groups and walks the object trees of the canvases, giving a
 * callback the placement of one rectangle after another. Parents come before children: a group is
 * rebuilt when the walk reaches it, which writes its children's override fields, and these are
 * read when the walk goes down to them. Transform, clipping, opacity and touch state are handed
 * down in a copied Place. Nested canvases with a positive order wait until the outer ones are
 * done.
 */
#include "engine/core/clock.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/ui/walk.h"

namespace engine {
// ---------------------------------------------------------------- groups

namespace {
std::vector<Rectangle*> Arranged(const Object& group) {
  std::vector<Rectangle*> all;
  for (auto* child : group.Children())
    if (child->activeSelf() && child->rectangle && !child->rectangle->outsideLayout)
      all.push_back(child->rectangle);
  return all;
}
bool Stretches(const Rectangle& child, int axis) { return child.anchorMin[axis] != child.anchorMax[axis]; }
}  // namespace

// Returns a child's preferred size: its own, or else that of its text or of its own layout.
Vec2 LayoutGroup::Natural(Rectangle& child, Vec2 room) const {
  auto& others = child.Others();
  // With point anchors this is just sizeDelta. Anchored from 0 to 1 with a sizeDelta of -20, a
  // child gets 380 in a room of 400.
  Vec2 size = child.sizeDelta + room * (child.anchorMax - child.anchorMin);
  if (auto* inner = others.layout; inner && inner->enabled) {
    Vec2 needed = inner->Needed(size);
    int axis = inner->kind == kRow ? 0 : 1;
    if (inner->fitContent) size[axis] = needed[axis];
    for (int i = 0; i < 2; ++i)
      if (size[i] <= 0) size[i] = needed[i];
  }
  if (size.x > 0 && size.y > 0) return size;
  for (auto* graphic : others.graphics)
    if (auto* text = dynamic_cast<Text*>(graphic)) {
      // A known width decides the wrapping. Without one, a wrapping text in a column takes the
      // room's width, and others are measured at 0, which means unbounded.
      Vec2 wanted = text->PreferredSize(size.x > 0 ? size.x : text->wrap && kind == kColumn ? room.x : 0);
      for (int i = 0; i < 2; ++i)
        if (size[i] <= 0) size[i] = std::ceil(wanted[i]);
    }
  return size;
}

Vec2 LayoutGroup::Needed(Vec2 size) const {
  auto all = Arranged(object());
  Vec2 edges(left + right, top + bottom), room = glm::max(size - edges, Vec2(0)), needed(0);
  if (kind == kGrid) {
    int across = Across(room.x), rows = (int(all.size()) + across - 1) / across;
    // n cells have n - 1 gaps, so one spacing comes off. Without children this is -spacing in
    // height, hence the clamp at the end.
    needed = Vec2(across, rows) * (cell + spacing) - spacing;
  } else {
    int axis = kind == kRow ? 0 : 1;
    for (auto* child : all) {
      Vec2 one = Natural(*child, room);
      // A stretching child takes what is left over, so it asks for nothing along the axis but
      // still counts across it.
      if (!Stretches(*child, axis)) needed[axis] += one[axis];
      needed[1 - axis] = std::max(needed[1 - axis], one[1 - axis]);
    }
    needed[axis] += spacing * float(std::max(0, int(all.size()) - 1));
  }
  return glm::max(needed, Vec2(0)) + edges;
}

// Solves n * cell + (n - 1) * spacing <= width for n. The half unit forgives rounding: cells of
// 100 with spacing 10 in a width of 319.6 give 330.1 / 110, so 3. The result is at least 1, since
// callers divide by it.
int LayoutGroup::Across(float width) const {
  return columns > 0 ? columns : std::max(1, int((width + spacing + 0.5f) / (cell.x + spacing)));
}

void LayoutGroup::Rebuild() {
  if (!object().rectangle) return;
  auto& own = *object().rectangle;
  int axis = kind == kRow ? 0 : 1;
  Vec2 size = own.Size();
  if (fitContent) {
    size[axis] = Needed(size)[axis];
    // While an outer group overrides this rectangle, its size is read from layoutSize, and SetSize
    // alone would change nothing.
    if (own.layoutOverride) own.layoutSize[axis] = size[axis];
    // SetSize writes both axes. The size across may come from an outer group, so the rectangle's
    // own sizeDelta is put back.
    float across = own.sizeDelta[1 - axis];
    own.SetSize(size);
    own.sizeDelta[1 - axis] = across;
  }
  auto all = Arranged(object());
  Vec2 room = size - Vec2(left + right, top + bottom), at(left, top);
  auto put = [](Rectangle& child, Vec2 at, Vec2 size) {
    child.layoutOverride = true;
    child.layoutPosition = at;
    child.layoutSize = size;
  };
  if (kind == kGrid) {
    int across = Across(room.x);
    for (int i = 0; i < int(all.size()); ++i)
      put(*all[size_t(i)], at + Vec2(i % across, i / across) * (cell + spacing), cell);
    return;
  }
  std::vector<Vec2> sizes;
  int flexible = 0;
  float free = room[axis] - spacing * float(std::max(0, int(all.size()) - 1));
  for (auto* child : all) {
    sizes.push_back(Natural(*child, room));
    if (Stretches(*child, axis)) sizes.back()[axis] = 0;
    if (Stretches(*child, axis) || expand) ++flexible;
    free -= sizes.back()[axis];
  }
  free = std::max(0.f, free);
  // With nothing flexible a row moves as a whole: an align of 1 centres it, 2 moves it to the end.
  // In a column align works across, in the loop below.
  if (axis == 0 && !flexible) at.x += free * float(align) * 0.5f;
  for (size_t i = 0; i < all.size(); ++i) {
    Vec2 one = sizes[i], place = at;
    // flexible was counted under the same condition, so it isn't 0 here. Without expand, a room of
    // 500 with spacing 10, two children of 100 and a stretching one leaves 500 - 20 - 200 = 280
    // for the last.
    if (Stretches(*all[i], axis) || expand) one[axis] += free / float(flexible);
    place[1 - axis] += (room[1 - axis] - one[1 - axis]) * (axis == 0 ? 0.5f : float(align) * 0.5f);
    put(*all[i], place, one);
    at[axis] += one[axis] + spacing;
  }
}

// ---------------------------------------------------------------- canvases

namespace {
std::vector<Canvas*>& Canvases() {
  static auto& all = *new std::vector<Canvas*>;
  return all;
}

struct Later {
  int order;
  Place place;  // The placement of the inner canvas's parent.
};

class Walker {
 public:
  const std::function<void(const Place&)>& visit;
  std::vector<Later> later;  // Nested canvases that have their own sorting order.

  void Below(Object& object, const Place& around) {
    // Indexing with a freshly read size keeps the loop valid when a visit adds children.
    for (size_t i = 0; i < object.Children().size(); ++i) {
      Object& child = *object.Children()[i];
      if (child.activeSelf()) One(child, around);
    }
  }

  void One(Object& object, const Place& around, bool now = false) {
    if (!object.rectangle) {
      Below(object, around);
      return;
    }
    Place place = around;
    place.object = &object;
    auto& rectangle = *object.rectangle;
    place.rectangle = &rectangle;
    auto& others = rectangle.Others();
    if (others.canvas && others.canvas->enabled && others.canvas->sortingOrder > 0 && !now) {
      later.push_back({others.canvas->sortingOrder, around});
      later.back().place.object = &object;
      return;
    }
    // A child moved out of a group would otherwise keep its place from there. A group that is
    // merely disabled still counts, so its children stay where it last put them.
    if (rectangle.layoutOverride && !around.rectangle->Others().layout) rectangle.layoutOverride = false;
    if (others.control) others.control->ShowState();
    if (others.layout && others.layout->enabled) others.layout->Rebuild();
    // Widens the rectangle to its text, but not below its height. With a hug of 12, a height of 40
    // and point anchors, a text 61.2 wide gives 62 + 24 = 86, and one 10 wide gives 40.
    for (auto* graphic : others.graphics)
      if (auto* text = dynamic_cast<Text*>(graphic); text && text->hug >= 0) {
        float width = std::ceil(text->PreferredSize().x) + 2 * text->hug,
              height = rectangle.SizeIn(around.size).y;
        rectangle.sizeDelta.x = std::max(width, height);
      }
    place.size = rectangle.SizeIn(around.size);
    place.toCanvas = around.toCanvas * rectangle.ToParent(around.size, place.size);
    Look(place, others);
    visit(place);
    // The clip narrows after the visit, so a mask cuts its children but not its own graphics.
    if (others.mask && others.mask->enabled) Clip(place, *others.mask, others.control);
    Below(object, place);
  }

  static void Look(Place& place, const Rectangle::Parts& others) {
    if (auto* group = others.group; group && group->enabled) {
      // Fades of animators further up are dropped too, as they share alpha; tint and strength
      // stay.
      if (group->ignoreParentGroups) place.alpha = 1, place.interactable = place.blocksRaycasts = true;
      place.alpha *= group->alpha;
      place.interactable &= group->interactable;
      place.blocksRaycasts &= group->blocksRaycasts;
    }
    if (auto* animator = others.animator; animator && animator->enabled && animator->progress < 1) {
      place.alpha *= animator->fromAlpha + (1 - animator->fromAlpha) * animator->Shown();
      // What comes up has the touches from its first frame.
      if (place.alpha <= 0 && !animator->GetBool("Show")) place.blocksRaycasts = false;
    }
    if (auto* control = others.control) {
      if (!control->interactable) place.strength *= control->offStrength;
      if (auto* button = control->pressAmount > 0 ? dynamic_cast<Button*>(control) : nullptr) {
        place.tint = place.tint * Lerp(Color(), button->pressedTint, button->pressAmount);
        float scale = 1 + (button->pressedScale - 1) * button->pressAmount;
        // Scaling the axes alone would work from the lower left corner, so the origin shifts to
        // hold the middle where it was.
        Vec2 middle = place.toCanvas(place.size * 0.5f);
        place.toCanvas.x *= scale, place.toCanvas.y *= scale;
        place.toCanvas.origin += middle - place.toCanvas(place.size * 0.5f);
      }
    }
  }

  // Intersects the clip rectangle with the mask. An edge is soft where content continues behind it.
  static void Clip(Place& place, const Mask& mask, const Control* control) {
    Vec2 a = place.toCanvas({0, 0}), b = place.toCanvas(place.size);
    Vec4 own(std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y));
    Vec4 soft(mask.fade);
    if (auto* scroll = dynamic_cast<const ScrollView*>(control)) soft = glm::min(soft, scroll->Hidden());
    for (int i = 0; i < 4; ++i) {
      // Entries 0 and 1 are the left and lower edges, 2 and 3 the right and upper ones. A tighter
      // edge brings its own fade; on a tie the outer one stays.
      bool tighter = i < 2 ? own[i] > place.clip[i] : own[i] < place.clip[i];
      if (tighter) place.clip[i] = own[i], place.fade[i] = soft[i];
    }
  }
};
}  // namespace

void Canvas::OnAttach() { Canvases().push_back(this); }
void Canvas::OnDetach() { std::erase(Canvases(), this); }

Ref<Camera> CameraOf(const Canvas& canvas) {
  unsigned bit = 1u << (canvas.object().layer & 31);
  auto main = Camera::Main();
  if (main && (main->layers & bit)) return main;
  for (auto* camera : Camera::All())
    if (camera->activeAndEnabled() && (camera->layers & bit)) return camera;
  return nullptr;
}

static Vec4 Room(const Canvas& canvas) {
  return canvas.mode == Canvas::kWorld ? Place().clip : Vec4(0, 0, Canvas::kSize);
}

static long lastWalk = -1;
// Runs a walk for its layout alone. With unlessDrawn, a walk begun in this frame or the last is
// enough: in frame 10, one from frame 9 will do, one from frame 8 won't.
void LayOutCanvases(bool unlessDrawn) {
  if (!unlessDrawn || lastWalk < Clock::frameCount - 1)
    WalkCanvases([](const Canvas&) { return true; }, [](const Place&) {});
}

void WalkCanvases(const std::function<bool(const Canvas&)>& begin,
                  const std::function<void(const Place&)>& visit) {
  lastWalk = Clock::frameCount;
  struct Entry {
    Canvas* canvas;
    float distance = 0;
  };
  std::vector<Entry> all;
  for (auto* canvas : Canvases()) {
    auto& object = canvas->object();
    if (!canvas->activeAndEnabled() || !object.rectangle) continue;
    bool world = canvas->mode == Canvas::kWorld;
    // The walker reaches these through their parents, so listing them here would visit them twice.
    if (!world && object.rectangle->Parent()) continue;
    Entry entry{canvas};
    if (auto camera = world ? CameraOf(*canvas) : nullptr)
      entry.distance = glm::dot(object.Position() - camera->object().Position(), camera->object().Forward());
    all.push_back(entry);
  }
  // World-space canvases come first, from far to near; the others follow by their order.
  std::stable_sort(all.begin(), all.end(), [](const Entry& a, const Entry& b) {
    bool world = a.canvas->mode == Canvas::kWorld;
    if (world != (b.canvas->mode == Canvas::kWorld)) return world;
    // The order outranks the distance, which decides between world-space canvases of equal order.
    if (a.canvas->sortingOrder != b.canvas->sortingOrder)
      return a.canvas->sortingOrder < b.canvas->sortingOrder;
    return world && a.distance > b.distance;
  });
  Walker walker{visit, {}};
  for (auto& [canvas, distance] : all) {
    if (!begin(*canvas)) continue;
    Place root;
    root.object = &canvas->object();
    root.rectangle = root.object->rectangle;
    root.canvas = canvas;
    root.clip = Room(*canvas);
    root.size = root.rectangle->Size();
    root.toCanvas = root.rectangle->ToCanvas();
    auto& others = root.rectangle->Others();
    if (others.layout && others.layout->enabled) others.layout->Rebuild();
    Walker::Look(root, others);
    visit(root);
    walker.Below(*root.object, root);
    if (canvas->mode == Canvas::kWorld) walker.later.clear();
  }
  // Nested canvases with an order are drawn above everything, unclipped.
  for (size_t i = 0; i < walker.later.size(); ++i) {
    // Walking one canvas can add more, so what remains is sorted again each time. If 1 and 5 wait
    // and 1 contains a 3, the 3 still comes before the 5.
    std::stable_sort(walker.later.begin() + long(i), walker.later.end(),
                     [](const Later& a, const Later& b) { return a.order < b.order; });
    // This must be a copy, because One may append to the list and move its elements while it uses
    // the placement.
    Later next = walker.later[i];
    Object& object = *next.place.object;
    // Clipping starts afresh, while transform, opacity and touch state still come from the parent.
    next.place.clip = Room(*next.place.canvas), next.place.fade = Vec4(0);
    walker.One(object, next.place, true);
  }
}
}  // namespace engine
