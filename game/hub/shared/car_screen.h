#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/main_selection_panel.h"

namespace game {

// What the screens that change a car share: their menu, the framing of the car and how a visit begins.
class CarScreen : public engine::Behaviour {
 public:
  static bool IsCheckingOut();  // The dialog that asks whether to pay or to leave is open.

 protected:
  // Call every frame. `isTaught`: a tutorial is running. `isBusy`: show no offers now.
  void ShowPanels(bool hasPage, bool isTaught, bool isBusy);
  // Call every frame. Centers the 3D view in what the left menu, the page and the cart leave free, and
  // shrinks it until a subject of that size, in canvas units, fits there. `above` is how far the subject's
  // middle lies above the camera's target, `beside` how much another panel takes of the cart's column.
  void MakeRoom(bool hasPage, engine::Vec2 subject, float above = 0, float beside = 0);
  bool IsPageIn() const { return mainSelectionPanel.IsPageIn(); }
  float time = 0;  // Seconds since the screen was entered.

 private:
  MainSelectionPanel mainSelectionPanel{this};
  engine::Wired<engine::Object> cart{this, "totalCostPanel", false};
  engine::Wired<engine::CanvasGroup> pageTurns{this, "PageTurns", false};
  void OfferAgain(bool isBusy);

  bool isReady = false, limitedOfferAgainOnlyOnce = false;
};

}  // namespace game
