#include "game/garage/tune_warning_panel.h"

#include "game/builder/create_car.h"
#include "game/car/car_controle_script.h"
#include "game/garage/garage_stage.h"
#include "game/hub/shared/animated_text.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_tune_panel.h"

namespace game {
BEHAVIOUR(TuneWarningPanel, CloseWarning, DontShowAgainButton)

namespace {
constexpr int kInfos = 5;
}  // namespace

void TuneWarningPanel::Created() { inst = this; }

void TuneWarningPanel::Enabled() {
  mainPanel->anchoredPosition = engine::Vec2(GMS::leftPanelPosition);
  myEffectManager->object().rectangle->anchoredPosition = engine::Vec2(GMS::rightPanelPosition);
}

void TuneWarningPanel::Started() {
  dontShowAgain = false;
  nameText->text = GMS::mecanoName;
  jobText->SetKey("ChiefMechanic");
}

void TuneWarningPanel::Disabled() {
  myEffectManager->SetEnabled(false);
  tuneText->object().Get<AnimatedText>()->ResetAnimation();
}

void TuneWarningPanel::InfoMessage(int message) {
  if (GMS::openTuneWarning) return;
  if (GarageStage::showTabMenu) {
    Open();
    dontShowAgainButton->SetActive(false);
    if (message >= 0 && message < kInfos) tuneText->text = Tr("TuneInfoMainText" + std::to_string(message));
  }
  ToFront();
}

void TuneWarningPanel::WarningMessage(int message) {
  if (GMS::openTuneWarning || TutorialTunePanel::tutorialIsOn) return;
  if (CreateCar::showTabMenu) {
    Open();
    if (message == kNoMoreAcceleration) {
      auto& run = CarControleScript::carScript->potentialRun;
      tuneText->text = Tr("TuneWarningMainText7") + "\n" + Tr("GearRatio") + " " +
                       std::to_string(run.gearWithNoMoreAcceleration) + " -- " +
                       engine::Value(run.rpmWithNoMoreAcceleration).Text() + "+" + GMS::rpmText;
    } else {
      dontShowAgainButton->SetActive(false);
      if (message == kEngineIntroduction)
        tuneText->text = Tr("EngineSpecialDescription");
      else if (message >= 0 && message < kNoMoreAcceleration)
        tuneText->text = Tr("TuneWarningMainText" + std::to_string(message));
    }
  }
  ToFront();
}

void TuneWarningPanel::Open() {
  myEffectManager->SetEnabled(true);
  InstantiatePanel::tuneWarningPanel.Join(object());
}

void TuneWarningPanel::ToFront() {
  object().SetAsLastSibling();
  Run(PlayOnce());
}

engine::Sequence TuneWarningPanel::PlayOnce() {
  co_await GMS::frameDelay;
  tuneText->object().Get<AnimatedText>()->PlayAnimation();
}

void TuneWarningPanel::CloseWarning() {
  constexpr float kNearlyThere = 0.5f;
  if (mainPanel->anchoredPosition.x > kNearlyThere) return;
  GameSounds::EntrySound();
  InstantiatePanel::tuneWarningPanel.Hide();
  myEffectManager->SetEnabled(false);
}

void TuneWarningPanel::DontShowAgainButton() {
  dontShowAgain = true;
  CloseWarning();
}

void TuneWarningPanel::Frame() {
  GMS::TranslatePanel(mainPanel, GMS::leftSubPanelPosition, GMS::zeroPosition, GMS::openTuneWarning, false,
                      GMS::subPanelSpeed);
  auto group = object().Get<engine::CanvasGroup>();
  group->alpha = myEffectManager->object().localScale.x;
  group->blocksRaycasts = GMS::openTuneWarning;
}

}  // namespace game
