#pragma once

namespace game {
// Makes the popups.
struct InstantiatePanel {
  static bool IsAPanelActive() { return false; }
  static void InstantiateLevelUpPanel() {}
  static void InstantiateRaceTutorialPanel() {}
};
}  // namespace game
