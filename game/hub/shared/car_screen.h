#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/rectangle.h"

namespace game {

// What the screens that change a car share: "MainSelectionPanel" with their tabs below, "SubMenuPanel" with
// the open page at the right, and how a visit begins.
class CarScreen : public engine::Behaviour {
 protected:
  // Every frame. Taught: a tutorial is on, which begins with the chief mechanic; busy: it is no time for
  // offers.
  void ShowPanels(bool hasPage, bool isTaught, bool isBusy);
  // Every frame, too. The car stands aside from panels at its left (1) or right (-1), and above a cart.
  static void MakeRoom(int aside, bool isAboveCart);
  float time = 0;  // s since it was entered

 private:
  engine::Wired<engine::Rectangle> mainSelectionPanel{this, "MainSelectionPanel"},
      subMenuPanel{this, "SubMenuPanel"};
  void OfferAgain(bool isBusy);

  bool isReady = false, wasOffered = false;
};

}  // namespace game
