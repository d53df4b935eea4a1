#pragma once

namespace game {
// The features that this build has.
struct SetFeatures {
  static constexpr bool PlayerPref = true, SocialShare = false;
};

// Build switches.
struct Splash {
  inline static bool IsPlayerPrefs =
      SetFeatures::PlayerPref;  // what the player does to each car outlives the run
  inline static bool IsSocialShareAvailable = SetFeatures::SocialShare;
  inline static bool touchControls = true, keyboardControls = false;
  inline static bool IsMobile = true;
};
}  // namespace game
