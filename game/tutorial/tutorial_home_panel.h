#pragma once

namespace game {
struct TutorialHomePanel {
  inline static bool tutorialIsOn = true;
  inline static int number = 0;  // the current step
};
}  // namespace game
