#include "game/hub/shared/animated_text.h"

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"

namespace game {
using engine::Text;
BEHAVIOUR(AnimatedText, ShowAll)

void AnimatedText::ResetAnimation() {
  isPlaying = false;
  object().Get<Text>()->maxVisibleCharacters = 0;
}

void AnimatedText::PlayAnimation(float delay) {
  isPlaying = true;
  shown = -delay * speed;
}

void AnimatedText::ShowAll() {
  isPlaying = false;
  object().Get<Text>()->maxVisibleCharacters = Text().maxVisibleCharacters;
}

void AnimatedText::Frame() {
  if (!isPlaying) return;
  shown += engine::Clock::unscaledDeltaTime * speed;
  auto text = object().Get<Text>();
  text->maxVisibleCharacters = std::max(int(shown), 0);
  if (shown > float(text->text.size())) ShowAll();
}
}  // namespace game
