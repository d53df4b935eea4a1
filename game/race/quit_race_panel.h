#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Asks whether the race shall be given up, and settles what that costs.
class QuitRacePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<QuitRacePanel> inst;
  engine::Wired<engine::Text> mainText{this, "mainText"};

  void HideQuitRacePanel();
  void QuitRaceAccept();

  void Created() override { inst = this; }
  void Enabled() override;
};

}  // namespace game
