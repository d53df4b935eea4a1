#include "game/race/hud/canvas_world_time.h"

#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CanvasWorldTime)

void CanvasWorldTime::Created() {
  inst = this;
  ResetTextAndAnimation();
}

void CanvasWorldTime::ResetTextAndAnimation() {
  noteString.clear();
  if (inst) inst->plate->object().SetActive(false);
}

void CanvasWorldTime::FadeOut() {
  if (inst) inst->plate->object().Get<engine::Animator>()->SetBool("Show", false);
}

void CanvasWorldTime::StopAll() {
  if (inst) inst->object().SetActive(false);
}

void CanvasWorldTime::StartEffect() {
  if (!startTransform) return;
  GameSounds::CanvasWorldTimeSound();
  object().SetPosition(startTransform->Position());
  auto right = startTransform->Right();
  object().SetRotation(GMS::QuaternionSafeLookRotation(goingRight ? right : -right));

  myTimeText->text = timeString;
  myWinLoseText->text = winLoseString;
  noteText->text = noteString;
  for (auto& text : {myTimeText, myWinLoseText, noteText})
    text->align = goingRight ? engine::Text::kLeft : engine::Text::kRight;
  plate->sprite = goingRight ? "scrim-left" : "scrim-right";
  plate->object().rectangle->pivot.x = goingRight ? 0 : 1;
  plate->object().SetActive(true);
  auto entrance = plate->object().Get<engine::Animator>();
  entrance->fromOffset.x = std::abs(entrance->fromOffset.x) * (goingRight ? -1 : 1);
  entrance->Play();
}

}  // namespace game
