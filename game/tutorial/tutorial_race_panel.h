#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Guides through the first race.
class TutorialRacePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialRacePanel> inst;
  inline static bool tutorialIsOn = true;
  inline static int number = 0;  // the current step
  inline static bool obligatedPartDone = false;

  // Until then it leads the player's hand.
  static bool IsLeading() { return inst && !obligatedPartDone; }
  void AcceptButton() {}        // goes on to the next step
  void EnableScrollFinger() {}  // shows how to look around

  bool inPosition = false;  // the hint has slid to what it explains
  engine::Ref<engine::Object> hintPanel;
};

}  // namespace game
