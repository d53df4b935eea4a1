#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The menu of the hub or of a car screen: its tabs at the bottom and its open page at the right.
class MainSelectionPanel {
 public:
  explicit MainSelectionPanel(engine::Behaviour* screen)
      : tabs{screen, "MainSelectionPanel"}, page{screen, "SubMenuPanel"} {}

  void MoveOut();            // Puts both off the screen at once.
  void Slide(bool hasPage);  // Call every frame. They make way for popups, dialogs and the full view.
  // Lights the tab of the open page. The second half of a double click doesn't close that again.
  static void Light(engine::Image& tab, bool isOpen);
  bool IsPageIn() const { return page->anchoredPosition.x < 24; }  // True once it has nearly arrived.

 private:
  engine::Wired<engine::Rectangle> tabs, page;
};

}  // namespace game
