#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The text of its object appears letter by letter: <text behaviour="AnimatedText" name="mainText" .../>
class AnimatedText : public engine::Behaviour {
 public:
  engine::Setting<float> speed{this, "speed", 70.f};  // Letters per second.
  void ResetAnimation();                              // Hides all letters.
  void PlayAnimation(float delay = 0);
  void ShowAll();
  bool IsPlaying() const { return isPlaying; }

  void Frame() override;

 private:
  bool isPlaying = false;
  float shown = 0;  // Letters; it is negative during the delay.
};
}  // namespace game
