#include "game/services/mv2_privacy_policy.h"

#include "engine/core/log.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/mv2_mobile_services.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/consent.h"

namespace game {
using platform::Consent, platform::ConsentDialog;
namespace {
std::string Link(const std::string& address, const std::string& name) {
  return "<a href=" + address + "> " + name + " </a>";
}

std::string AdNetworks() {
  return Link(GMS::adNetwork1PrivacyPolicyURL, "Ad Network 1") + ", " +
         Link(GMS::enginePrivacyPolicyURL, "Ad Network 5") + ", " +
         Link(GMS::adNetwork2PrivacyPolicyURL, "Ad Network 2") + ", " +
         Link(GMS::adNetwork3PrivacyPolicyURL, "Ad Network 3") + ", " +
         Link(GMS::adNetwork4PrivacyPolicyURL, "Ad Network 4") + " " + Tr("And") + " " +
         Link(GMS::billboardAdsPrivacyPolicyURL, "Billboards") + ".";
}
}  // namespace

std::shared_ptr<ConsentDialog> MV2PrivacyPolicy::ConstructConsentDialog() {
  using Element = ConsentDialog::Element;
  auto dialog = std::make_shared<ConsentDialog>();
  dialog->title = Tr("PrivacyPolicyTitle");
  dialog->elements = {
      {Element::kText, "", "",
       Tr("PrivacyPolicyMainText") + " " + Link(GMS::brenvoltPrivacyPolicyURL, "Brenvolt")},
      {Element::kText, "", "", Tr("AdBlockerText")},
      {Element::kToggle, "Ads_Id", Tr("AdvertisingTitle"), Tr("AdvertisingMainText") + " " + AdNetworks(),
       GMS::adsConsent},
      {Element::kToggle, "Notification_Id", Tr("NotificationsTitle"),
       Tr("NotificationsMainText") + " " + Link(GMS::pushServicePrivacyPolicyURL, "Push Service"),
       GMS::notificationConsent},
      {Element::kToggle, "Analytic_Id", Tr("AnalyticsTitle"),
       Tr("AnalyticsMainText") + " " + Link(GMS::enginePrivacyPolicyURL, "Analytics Service"), true, false},
      {Element::kText, "", "", Tr("AcceptWarning")},
      {Element::kButton, "Accept_Id", Tr("Accept")},
  };

  if (Consent::Get().Showing()) {
    engine::Log::Info("Another consent dialog is being shown!");
    return dialog;
  }
  lastAdConsent = GMS::adsConsent;
  lastNotificationConsent = GMS::notificationConsent;
  dialog->toggled = ToggleStateUpdated;
  dialog->dismissed = Dismissed;
  dialog->completed = Completed;
  dialog->canBeDismissed = !GMS::logoScene;
  Consent::Get().Show(dialog);
  return dialog;
}

void MV2PrivacyPolicy::ToggleStateUpdated(const std::string& toggle, bool isOn) {
  if (toggle == "Ads_Id") GMS::adsConsent = isOn;
  if (toggle == "Notification_Id") GMS::notificationConsent = isOn;
}

void MV2PrivacyPolicy::Dismissed() {
  GMS::openPrivacyPolicy = false;
  GMS::adsConsent = lastAdConsent;
  GMS::notificationConsent = lastNotificationConsent;
  GMS::SavePrivacyPolicy();
}

void MV2PrivacyPolicy::Completed(const std::string& button) {
  engine::Log::Info("Consent dialog completed: " + button);
  GMS::firstLaunch = GMS::openPrivacyPolicy = false;
  if (!GMS::logoScene) {
    GameSounds::AcceptSound();
    if (GMS::adsConsent != lastAdConsent || GMS::notificationConsent != lastNotificationConsent)
      InstantiatePanel::InstantiateInformationPanel(Tr("PrivacyPolicyWarning"), 1);
  }
  MV2MobileServices::LoadMyConsentValues();
  GMS::SavePrivacyPolicy();
  MV2MobileServices::InitializeRuntime();
}
}  // namespace game
