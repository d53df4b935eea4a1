#pragma once

namespace game {
struct TutorialGaragePanel {
  inline static bool tutorialIsOn = true;
};
}  // namespace game
