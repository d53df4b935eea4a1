#pragma once

namespace game {
struct TutorialRacePanel {
  inline static bool tutorialIsOn = true;
  inline static int number = 0;  // the current step
  inline static bool obligatedPartDone = false;
};
}  // namespace game
