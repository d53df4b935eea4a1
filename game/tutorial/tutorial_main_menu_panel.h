#pragma once

namespace game {
struct TutorialMainMenuPanel {
  inline static bool tutorialIsOn = true;
  inline static int number = 0;  // the current step
};
}  // namespace game
