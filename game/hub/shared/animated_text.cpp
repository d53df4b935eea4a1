#include "game/hub/shared/animated_text.h"

#include "engine/core/clock.h"
#include "engine/ui/widgets.h"

namespace game {
using engine::Text;
BEHAVIOUR(AnimatedText, ShowAll)

namespace {
// Tags have no letters, and some letters have several bytes.
int Letters(const std::string& text) {
  int count = 0;
  bool isTag = false;
  for (char c : text) {
    isTag |= c == '<';
    count += !isTag && (c & 0xC0) != 0x80;
    isTag &= c != '>';
  }
  return count;
}
}  // namespace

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
  if (int(shown) >= Letters(text->text)) ShowAll();
}
}  // namespace game
