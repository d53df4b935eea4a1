#pragma once

namespace game {
// Build switches.
struct Splash {
  inline static bool IsPlayerPrefs = true;  // what the player does to each car outlives the run
  inline static bool IsSocialShareAvailable = false;
  inline static bool touchControls = true, keyboardControls = false;
  inline static bool IsMobile = true;
};
}  // namespace game
