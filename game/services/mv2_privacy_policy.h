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

 private:
  static void ToggleStateUpdated(const std::string& toggle, bool isOn);
  static void Dismissed();
  static void Completed(const std::string& button);
  inline static bool lastAdConsent = true, lastNotificationConsent = true;  // as the dialog found them
};
}  // namespace game
