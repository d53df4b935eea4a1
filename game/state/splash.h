#pragma once

namespace game {
// The features that this build has.
struct SetFeatures {
  static constexpr bool PlayerPref = true, SocialShare = false;
};

// Build switches.
struct Splash {
  inline static bool IsPlayerPrefs = SetFeatures::PlayerPref;  // Per-car state is stored.
  inline static bool IsSocialShareAvailable = SetFeatures::SocialShare;
  inline static bool touchControls = true, keyboardControls = false;
  inline static bool IsMobile = true;
};
}  // namespace game
