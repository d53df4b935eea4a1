#include "game/services/privacy_policy_panel.h"

#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/browser.h"

namespace game {
using namespace engine;

void PrivacyPolicyPanel::Open(const std::string& address) {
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

void PrivacyPolicyPanel::ClosePrivacyPolicy() { GMS::openPrivacyPolicy = false; }

void PrivacyPolicyPanel::Warning() { Run(WarningConfirmed()); }

Sequence PrivacyPolicyPanel::WarningConfirmed() {
  warningText->text = Tr("PrivacyPolicyWarning");
  warningPanel->SetActive(true);
  co_await engine::Seconds(3);
  warningPanel->SetActive(false);
  ClosePrivacyPolicy();
}

BEHAVIOUR(PrivacyPolicyPanel, BrenvoltPrivacyPolicy, PushServicePrivacyPolicy, Network1PrivacyPolicy,
          EngineAdsPrivacyPolicy, EngineAnalyticsPrivacyPolicy, InternetConnection, ClosePrivacyPolicy,
          Warning)
}  // namespace game
