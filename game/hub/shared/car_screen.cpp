#include "game/hub/shared/car_screen.h"

#include <utility>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/car_focus.h"
#include "game/state/gms.h"

namespace game {

void CarScreen::ShowPanels(bool hasPage, bool isTaught, bool isBusy) {
  time += engine::Clock::deltaTime;
  if (!BlackScreen::isFinish) return;
  bool isFree = !GMS::cameraCheck;
  GMS::TranslatePanel(mainSelectionPanel, GMS::bottomPanelPosition, GMS::zeroPosition, isFree, true,
                      GMS::upDownPanelSpeed);
  GMS::TranslatePanel(subMenuPanel, GMS::rightPanelPosition, GMS::zeroPosition, isFree && hasPage, false,
                      GMS::normalPanelSpeed);
  if (!std::exchange(isReady, true) && isTaught) InstantiatePanel::scenarioMecanoPanel.Show();
  OfferAgain(isBusy);
}

void CarScreen::MakeRoom(int aside, bool isAboveCart) {
  constexpr float kAside = 0.3f, kUp = 0.25f;
  engine::Vec2 wanted(kAside * float(aside), isAboveCart ? kUp : 0);
  if (GMS::cameraCheck) wanted = {0, 0};
  if (auto camera = GMS::myMainCamera)
    camera->shift = engine::Lerp(camera->shift, wanted, engine::Clock::deltaTime * CarFocus::camSpeed);
}

// The limited offer comes back once in a visit, when the player has looked around.
void CarScreen::OfferAgain(bool isBusy) {
  constexpr float kMoment = 3;  // s
  if (isBusy || wasOffered || time < kMoment || !GMS::openLimitedOfferAgain || GMS::loading ||
      InstantiatePanel::IsAPanelActive() || GMS::openRedeemMedal || GMS::openInApp || GMS::cameraCheck ||
      GMS::openShare || GMS::totalTimePlayed <= GMS::timePlayedToShowAnyOffers)
    return;
  wasOffered = true;
  InstantiatePanel::InstantiateLimitedOfferPanel();
}

}  // namespace game
