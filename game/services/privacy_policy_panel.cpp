/*
 * Fills the privacy panel from the current consents and addresses each time it is shown, and opens
 * the chosen page in the browser. Withdrawing consent clears both flags, saves them and starts a
 * timed warning that ends by hiding the panel. Show and Hide keep the popup entry and the
 * animator's "Show" flag in step, so both must change together.
 */
#include "game/services/privacy_policy_panel.h"

#include "engine/storage/files.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/mv2_mobile_services.h"
#include "game/services/mv2_privacy_policy.h"
#include "game/services/path_text.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/browser.h"

namespace game {
using namespace engine;

void PrivacyPolicyPanel::Show() {
  // The order must match the privacyPage buttons, and there may be no more buttons than these five
  // entries. The engine's address stands twice because its ads and its analytics have a button
  // each. A button without an address is hidden.
  const std::string* addresses[] = {&GMS::websiteURL, &GMS::pushServicePrivacyPolicyURL,
                                    &GMS::adNetwork1PrivacyPolicyURL, &GMS::enginePrivacyPolicyURL,
                                    &GMS::enginePrivacyPolicyURL};
  for (size_t i = 0; i < pageButtons.size(); ++i) pageButtons[i]->SetActive(!addresses[i]->empty());
  withdrawButton->SetActive(GMS::adsConsent || GMS::notificationConsent);
  mainText->text =
      MV2PrivacyPolicy::WhatIsSent() + "\n" + Tr("PrivacyDataFolderText", {PathText(Files::Data())});
  Stop(warning);  // It would close the panel again.
  warningPanel->SetActive(false);
  InstantiatePanel::privacyPolicyPanel.Join(object());
  anim->SetBool("Show", true);
}

void PrivacyPolicyPanel::WithdrawConsent() {
  GameSounds::AcceptSound();
  GMS::adsConsent = GMS::notificationConsent = false;
  MV2MobileServices::LoadMyConsentValues();
  GMS::SavePrivacyPolicy();
  // With both consents gone there is nothing left to withdraw, the same condition that Show tests.
  withdrawButton->SetActive(false);
  Warning();
}

void PrivacyPolicyPanel::Open(const std::string& address) {
  // This only tells the player about a missing connection; it returns no result, so the flag is
  // tested again before the browser opens.
  InternetConnection();
  if (!GMS::internetConnection) return;
  GameSounds::AcceptSound();
  platform::Browser::Get().Open(address);
}

void PrivacyPolicyPanel::BrenvoltPrivacyPolicy() { Open(GMS::websiteURL + "/legal/PrivacyPolicy.html"); }
void PrivacyPolicyPanel::PushServicePrivacyPolicy() { Open(GMS::pushServicePrivacyPolicyURL); }
void PrivacyPolicyPanel::Network1PrivacyPolicy() { Open(GMS::adNetwork1PrivacyPolicyURL); }
void PrivacyPolicyPanel::EngineAdsPrivacyPolicy() { Open(GMS::enginePrivacyPolicyURL); }
void PrivacyPolicyPanel::EngineAnalyticsPrivacyPolicy() { Open(GMS::enginePrivacyPolicyURL); }

void PrivacyPolicyPanel::InternetConnection() {
  if (GMS::internetConnection) return;
  GameSounds::CancelSound();
  InstantiatePanel::InstantiateConnectionPanel();
}

void PrivacyPolicyPanel::ClosePrivacyPolicy() {
  GameSounds::CancelSound();
  Hide();
}

void PrivacyPolicyPanel::Hide() {
  InstantiatePanel::privacyPolicyPanel.Hide();
  anim->SetBool("Show", false);
}

// The id lets Show stop the countdown. Otherwise a panel closed 1 second after the withdrawal and
// reopened 1 second later would vanish after 1 more.
void PrivacyPolicyPanel::Warning() { warning = Run(WarningConfirmed()); }

Sequence PrivacyPolicyPanel::WarningConfirmed() {
  warningText->text = Tr("PrivacyPolicyWarning");
  warningPanel->SetActive(true);
  co_await engine::Seconds(3);
  Hide();
}

BEHAVIOUR(PrivacyPolicyPanel, BrenvoltPrivacyPolicy, PushServicePrivacyPolicy, Network1PrivacyPolicy,
          EngineAdsPrivacyPolicy, EngineAnalyticsPrivacyPolicy, ClosePrivacyPolicy, WithdrawConsent)
}  // namespace game
