#include "game/hub/shared/speaker_panel.h"

#include <utility>

#include "game/state/gms.h"

namespace game {

void SpeakerPanel::Enabled() {
  bool wasRevealed = std::exchange(revealEnded, false);
  TakeAnswers(false);
  group->alpha = 0;
  body->anchoredPosition = engine::Vec2(GMS::leftSubPanelPosition);
  Run(Reveal(wasRevealed ? 0.f : *wait));
}

void SpeakerPanel::Refreshed() {
  if (revealEnded) mainText->text = Words();
}

engine::Sequence SpeakerPanel::Reveal(float delay) {
  co_await engine::Seconds(delay);
  revealEnded = true;
  SayNext();
  TakeAnswers(true);
}

void SpeakerPanel::TakeAnswers(bool value) {
  for (auto& button : group->object().GetAllInChildren<engine::Button>()) button->interactable = value;
}

void SpeakerPanel::SayNext() {
  mainText->text = Words();
  animation->ResetAnimation();
  animation->PlayAnimation(0.2f);
}

void SpeakerPanel::Frame() {
  GMS::TranslatePanel(body.Get(), GMS::leftSubPanelPosition, GMS::zeroPosition, revealEnded, false,
                      GMS::subPanelSpeed);
  group->alpha = 1 - body->anchoredPosition.x / GMS::leftSubPanelPosition.x;
}
}  // namespace game
