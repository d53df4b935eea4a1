#pragma once
#include "game/tutorial/tutorial_panel.h"

namespace game {

// Guides over the world map to the first race.
class TutorialMainMenuPanel : public TutorialOf<TutorialMainMenuPanel, -1> {
 public:
  enum Step { kTier = -1, kRace, kGo, kDone };
  static bool HasLedToRace() { return number >= kDone; }
  static bool Accept(int step);  // The zone and its race also wait for their hints.
  void AcceptButton() override;
  void Enabled() override;
};

}  // namespace game
