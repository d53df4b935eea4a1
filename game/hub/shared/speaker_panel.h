#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/animated_text.h"

namespace game {
// A popup in which someone speaks: first there is only its title, then he comes in and says his words. See
// UI/parts/Says.
class SpeakerPanel : public engine::Behaviour {
 public:
  engine::Setting<float> wait{this, "wait"};  // s until he comes in

  void Enabled() override;
  void Frame() override;

 protected:
  virtual std::string Words() = 0;  // when he is there
  void SayNext();                   // he has come in and says something else

 private:
  engine::Wired<engine::Rectangle> body{this, "Says"};
  engine::Wired<engine::CanvasGroup> group{this, "Says"};
  engine::Wired<engine::Text> mainText{this, "mainText"};
  engine::Wired<AnimatedText> animation{this, "mainText"};
  bool revealEnded = false;
  engine::Sequence Reveal();
};
}  // namespace game
