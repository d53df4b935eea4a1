#include "game/services/mv2_privacy_policy.h"

#include "engine/core/log.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/mv2_mobile_services.h"
#include "game/services/path_text.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/account.h"
#include "platform/consent.h"
#include "platform/web.h"

namespace game {
using platform::Account, platform::Consent, platform::ConsentDialog;
namespace {
// Links to the pages that have an address, after a blank. Each comes with the text key of its name.
std::string Links(std::vector<std::pair<std::string, const char*>> pages) {
  std::erase_if(pages, [](auto& page) { return page.first.empty(); });
  std::string links;
  for (size_t i = 0; i < pages.size(); ++i) {
    links += i == 0 ? " " : i + 1 < pages.size() ? ", " : " " + Tr("And") + " ";
    links += "<a href=" + pages[i].first + "> " + Tr(pages[i].second) + " </a>";
  }
  return links.empty() ? "" : links + ".";
}

std::string AdNetworks() {
  return Links({{GMS::adNetwork1PrivacyPolicyURL, "PrivacyAds"},
                {GMS::enginePrivacyPolicyURL, "PrivacyEngineAds"},
                {GMS::adNetwork2PrivacyPolicyURL, "PrivacyAds2"},
                {GMS::adNetwork3PrivacyPolicyURL, "PrivacyAds3"},
                {GMS::adNetwork4PrivacyPolicyURL, "PrivacyAds4"},
                {GMS::billboardAdsPrivacyPolicyURL, "PrivacyBillboards"}});
}
}  // namespace

std::string MV2PrivacyPolicy::WhatIsSent() {
  std::string text = Tr(platform::Web::Host().empty() ? "PrivacyNothingSentText" : "PrivacyPolicyMainText");
  if (Account::IsShared()) text += " " + Tr("PrivacySharedFolderText", {PathText(Account::Folder())});
  return text;
}

std::shared_ptr<ConsentDialog> MV2PrivacyPolicy::ConstructConsentDialog() {
  using Element = ConsentDialog::Element;
  auto dialog = std::make_shared<ConsentDialog>();
  dialog->title = Tr("PrivacyPolicyTitle");
  dialog->elements = {
      {Element::kText, "", "", WhatIsSent() + Links({{GMS::brenvoltPrivacyPolicyURL, "PrivacyMaker"}})},
      {Element::kText, "", "", Tr("AdBlockerText")},
      {Element::kToggle, "Ads_Id", Tr("AdvertisingTitle"), Tr("AdvertisingMainText") + AdNetworks(),
       GMS::adsConsent},
      {Element::kToggle, "Notification_Id", Tr("NotificationsTitle"),
       Tr("NotificationsMainText") + Links({{GMS::pushServicePrivacyPolicyURL, "PrivacyPush"}}),
       GMS::notificationConsent},
      {Element::kToggle, "Analytic_Id", Tr("AnalyticsTitle"),
       Tr("AnalyticsMainText") + Links({{GMS::enginePrivacyPolicyURL, "PrivacyAnalytics"}}), true, false},
      {Element::kText, "", "", Tr("AcceptWarning")},
      {Element::kButton, "Accept_Id", Tr("Accept")},
  };

  if (Consent::Get().Showing()) {
    engine::Log::Info("Another consent dialog is being shown!");
    return dialog;
  }
  allowsAds = GMS::adsConsent;
  allowsNotifications = GMS::notificationConsent;
  dialog->toggled = DefaultDialog_ToggleStateUpdated;
  dialog->completed = DefaultDialog_Completed;
  dialog->canBeDismissed = !GMS::logoScene;
  Consent::Get().Show(dialog);
  return dialog;
}

void MV2PrivacyPolicy::DefaultDialog_ToggleStateUpdated(const std::string& toggle, bool isOn) {
  if (toggle == "Ads_Id") allowsAds = isOn;
  if (toggle == "Notification_Id") allowsNotifications = isOn;
}

void MV2PrivacyPolicy::DefaultDialog_Completed(const std::string& button) {
  engine::Log::Info("Consent dialog completed: " + button);
  GMS::firstLaunch = false;
  if (!GMS::logoScene) {
    GameSounds::AcceptSound();
    if (GMS::adsConsent != allowsAds || GMS::notificationConsent != allowsNotifications)
      InstantiatePanel::InstantiateInformationPanel(Tr("PrivacyPolicyWarning"), 1);
  }
  GMS::adsConsent = allowsAds;
  GMS::notificationConsent = allowsNotifications;
  MV2MobileServices::LoadMyConsentValues();
  GMS::SavePrivacyPolicy();
  MV2MobileServices::InitializeRuntime();
}
}  // namespace game
