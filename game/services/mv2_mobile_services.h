#pragma once
#include "engine/core/behaviour.h"
#include "platform/consent.h"

namespace game {
// Settles what the player allows and then starts the layer that ads, notifications and game services need.
// The behaviours that need that layer are on the same object and stay disabled until then.
class MV2MobileServices : public engine::Behaviour {
 public:
  inline static bool isInEEA = false;

  static void Check();
  static void CheckEEARegionCallback(platform::Consent::Region region);
  static void Initialization();
  static void LoadMyConsentValues();
  static void InitializeRuntime();
  void EnableAllScripts();
  // For systems that ask before an app may track its user. The desktop isn't one of them.
  static void ShowRequestTrackingAuthorizationPopup();
  static platform::Consent::Tracking GetTrackingAuthorizationStatus() {
    return platform::Consent::Get().TrackingStatus();
  }

  std::string ToString() const;             // Returns the state as JSON.
  void Save(const std::string& key) const;  // Stores ToString() in the preferences.

  int Order() const override { return -200; }  // before GMS sends its first event
  void Created() override;
  void Started() override;

 private:
  engine::Sequence Wait();
  void StartWithoutLogo();
};
}  // namespace game
