#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/career/zone.h"

// The routes between the zones of the world map, and the arrows that lead to them.
namespace game {
// The route from one tier to the next. It is a line once it is open, and dotted before.
class UIWorldMapLineRenderer : public engine::Behaviour {
 public:
  engine::Setting<int> tier{this, "tier"};  // The tier that it leads to.
  void Started() override;
  void Frame() override;

 private:
  std::vector<engine::Vec3> points;
};

// A button at the edge of the screen that leads to a zone out of sight.
class OffscreenTarget : public engine::Behaviour {
 public:
  engine::Wired<Zone> target{this, "target"};
  engine::Wired<engine::CanvasGroup> group{this, "group"};
  engine::Wired<engine::Rectangle> pointer{this, "pointer"};
  engine::Wired<engine::Text> zoneText{this, "zoneText"}, nameText{this, "nameText"};

  void Select() { target->Select(); }
  void Created() override { all.push_back(*this); }
  void Started() override;
  void Frame() override;
  void Destroyed() override { all.clear(); }

 private:
  inline static std::vector<engine::Ref<OffscreenTarget>> all;
  engine::Vec2 wanted{0}, place{0};
  int lane = 0;
  bool isNeeded = false;

  static void Arrange();  // Spreads all arrows so that none covers another.
  void Look();
  void Move(float label);  // Where the middle of a zone's label is on the screen.
};
}  // namespace game
