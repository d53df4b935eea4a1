#pragma once

namespace game {
struct TutorialTunePanel {
  inline static bool tutorialIsOn = true;
};
}  // namespace game
