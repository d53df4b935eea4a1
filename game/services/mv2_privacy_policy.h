#pragma once
#include <memory>
#include <string>

namespace platform {
struct ConsentDialog;
}

namespace game {
// The question which data the player allows ads and notifications to use.
struct MV2PrivacyPolicy {
  static std::shared_ptr<platform::ConsentDialog> ConstructConsentDialog();
  static std::string WhatIsSent();  // in the player's language

 private:
  static void DefaultDialog_ToggleStateUpdated(const std::string& toggle, bool isOn);
  static void DefaultDialog_Dismissed();
  static void DefaultDialog_Completed(const std::string& button);
  inline static bool lastAdConsent = true, lastNotificationConsent = true;  // as the dialog found them
};
}  // namespace game
