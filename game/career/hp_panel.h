#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/animated_text.h"

namespace game {
// The chief mechanic tells why the car can't enter the chosen event.
class HpPanel : public engine::Behaviour {
 public:
  engine::Wired<engine::Text> mainText{this, "mainText"}, nameText{this, "nameText"};
  engine::Wired<AnimatedText> animation{this, "mainText"};

  static std::string MainText();
  void CloseHP();
  void Enabled() override;
  void Refreshed() override;
};
}  // namespace game
