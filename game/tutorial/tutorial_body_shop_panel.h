#pragma once

namespace game {
struct TutorialBodyShopPanel {
  inline static bool tutorialIsOn = true;
};
}  // namespace game
