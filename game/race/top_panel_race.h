#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Read-outs at the top of the race.
class TopPanelRace : public engine::Behaviour {
 public:
  inline static engine::Ref<TopPanelRace> inst;
  engine::Wired<engine::Text> timerText{this, "timerText"};
  engine::Wired<engine::Text> multiplayerTimerText{this, "multiplayerTimerText", false};

  void Created() override { inst = this; }
  void LateFrame() override;

 private:
  bool progressionOnlyOnce = false;  // both places at the finish were written
};

}  // namespace game
