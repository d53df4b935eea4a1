#pragma once
#include <memory>
#include <string>

namespace platform {
struct ConsentDialog;
}

namespace game {
// Builds the consent dialog for ads and notifications, and applies the player's answer.
struct MV2PrivacyPolicy {
  static std::shared_ptr<platform::ConsentDialog> ConstructConsentDialog();
  static std::string WhatIsSent();  // in the player's language

 private:
  static void DefaultDialog_ToggleStateUpdated(const std::string& toggle, bool isOn);
  static void DefaultDialog_Completed(const std::string& button);
  inline static bool allowsAds = true, allowsNotifications = true;  // They count once he accepts.
};
}  // namespace game
