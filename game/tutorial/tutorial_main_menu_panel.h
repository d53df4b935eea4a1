#pragma once

namespace game {
struct TutorialMainMenuPanel {
  inline static bool tutorialIsOn = true;
  inline static int number = -1;  // the current step
};
}  // namespace game
