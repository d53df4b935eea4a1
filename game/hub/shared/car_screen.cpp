#include "game/hub/shared/car_screen.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/cart_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/ui_panel_control_script.h"
#include "game/presentation/cameras/car_focus.h"
#include "game/state/gms.h"

namespace game {

bool CarScreen::IsCheckingOut() {
  return (GMS::garage && GMS::openSaveTuneRegularCars) || (GMS::createCar && GMS::openSaveTune) ||
         (GMS::bodyShop && GMS::openSaveCustom);
}

void CarScreen::ShowPanels(bool hasPage, bool isTaught, bool isBusy) {
  time += engine::Clock::deltaTime;
  if (pageTurns) pageTurns->interactable = hasPage, pageTurns->alpha = hasPage ? 1 : 0.4f;
  if (!BlackScreen::isFinish) return mainSelectionPanel.MoveOut();
  mainSelectionPanel.Slide(hasPage);
  if (!std::exchange(isReady, true)) {
    UI_PanelControlScript::canStartEffect = true;
    if (isTaught) InstantiatePanel::scenarioMecanoPanel.Show();
  }
  OfferAgain(isBusy);
}

void CarScreen::MakeRoom(bool hasPage, engine::Vec2 subject, float above, float beside) {
  using engine::Vec2;
  constexpr Vec2 kCanvas = engine::Canvas::kSize;
  constexpr float kColumn = 416, kTopBar = 88, kBottomBar = 120;
  Vec2 low(CarPanel::showTabMenu ? kColumn : 0, kBottomBar);
  Vec2 high = kCanvas - Vec2(hasPage ? kColumn : 0, kTopBar);
  Vec2 covered = cart ? cart->GetInParents<CartPanel>()->Covered() : Vec2(0);
  // What is tall stands beside the cart, unless the left menu is there, and anything else above it.
  bool isBeside = subject.y > subject.x && !CarPanel::showTabMenu;
  isBeside ? high.x -= std::max(covered.x, beside) : low.y += covered.y;
  Vec2 shift = (low + high) / kCanvas - 1.f, fit = (high - low) / subject;
  float zoom = std::min({fit.x, fit.y, 1.f});
  shift.y -= 2 * above * zoom / kCanvas.y;
  if (GMS::cameraCheck) shift = Vec2(0), zoom = 1;

  auto camera = GMS::myMainCamera;
  if (!camera || !camera->enabled) return;  // Behind a popup the view stands still.
  float step = engine::Clock::deltaTime * CarFocus::camSpeed;
  camera->shift = engine::Lerp(camera->shift, shift, step);
  camera->zoom = engine::Lerp(camera->zoom, zoom, step);
}

// The limited offer comes back once in a visit, when the player has looked around.
void CarScreen::OfferAgain(bool isBusy) {
  constexpr float kMoment = 3;  // s
  if (isBusy || limitedOfferAgainOnlyOnce || time < kMoment || !GMS::openLimitedOfferAgain || GMS::loading ||
      InstantiatePanel::IsAPanelActive() || GMS::openRedeemMedal || GMS::openInApp || GMS::cameraCheck ||
      GMS::openShare || GMS::totalTimePlayed <= GMS::timePlayedToShowAnyOffers)
    return;
  limitedOfferAgainOnlyOnce = true;
  InstantiatePanel::InstantiateLimitedOfferPanel();
}

}  // namespace game
