#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/animated_text.h"

namespace game {
// A popup in which someone speaks: the title shows first, then the speaker slides in with the text. See
// UI/parts/Says.
class SpeakerPanel : public engine::Behaviour {
 public:
  engine::Setting<float> wait{this, "wait"};  // Seconds until the speaker slides in the first time.

  void Enabled() override;
  void Refreshed() override;
  void Frame() override;

 protected:
  virtual std::string Words() = 0;  // Returns the text to show.
  void SayNext();                   // Shows the text of Words anew.

 private:
  engine::Wired<engine::Rectangle> body{this, "Says"};
  engine::Wired<engine::CanvasGroup> group{this, "Says"};
  engine::Wired<engine::Text> mainText{this, "mainText"};
  engine::Wired<AnimatedText> animation{this, "mainText"};
  bool revealEnded = false;
  engine::Sequence Reveal(float delay);
  void TakeAnswers(bool value);
};
}  // namespace game
