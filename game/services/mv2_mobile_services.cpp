#include "game/services/mv2_mobile_services.h"

#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/save/mv2_saved_game.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/services/mv2_privacy_policy.h"
#include "game/services/mv2_rate.h"
#include "game/state/gms.h"
#include "game/state/startup/logo_scene.h"
#include "platform/ads.h"
#include "platform/browser.h"
#include "platform/game_services.h"
#include "platform/mobile_services.h"
#include "platform/notifications.h"
#include "platform/payments.h"
#include "platform/web.h"

namespace game {
using namespace engine;
using platform::Consent, platform::MobileServices;

namespace {
// Set while the game has only run without a server, so that there was nothing to ask.
constexpr const char* kNeverAsked = "ConsentNeverAsked";

void LoadLinks() {
  const std::pair<std::string&, const char*> links[] = {
      {GMS::websiteURL, "website"},
      {GMS::updateURLAndroid, "store"},
      {GMS::shareURL, "store"},
      {GMS::brenvoltPrivacyPolicyURL, "privacy"},
      {GMS::adNetwork1PrivacyPolicyURL, "adNetwork1Privacy"},
      {GMS::adNetwork2PrivacyPolicyURL, "adNetwork2Privacy"},
      {GMS::adNetwork3PrivacyPolicyURL, "adNetwork3Privacy"},
      {GMS::adNetwork4PrivacyPolicyURL, "adNetwork4Privacy"},
      {GMS::enginePrivacyPolicyURL, "enginePrivacy"},
      {GMS::billboardAdsPrivacyPolicyURL, "billboardsPrivacy"},
      {GMS::pushServicePrivacyPolicyURL, "pushPrivacy"}};
  for (auto& [address, page] : links) address = platform::Browser::Get().AddressOf(page);
}

template <class Service>
void StartUnlessAnswered() {
  if (!Service::Get().HasAnswered()) Service::Get().Start();
}
}  // namespace

void MV2MobileServices::Created() {
  GMS::LoadPrivacyPolicy();
  bool hasServer = !platform::Web::Host().empty();
  if (hasServer && Preferences::GetInt(kNeverAsked)) GMS::firstLaunch = true;
  if (GMS::firstLaunch) Preferences::SetInt(kNeverAsked, !hasServer);
  if (GMS::firstLaunch) GMS::SavePrivacyPolicy();
  platform::Web::Hold(GMS::firstLaunch);  // Nothing is sent before the player has answered.
  LoadLinks();
  object().Persist();
}

void MV2MobileServices::Started() { Run(Wait()); }

Sequence MV2MobileServices::Wait() {
  Check();
  co_await Until([] { return MobileServices::Get().IsReady(); });
  EnableAllScripts();
  if (!LogoScene::inst) StartWithoutLogo();
}

// The logo brings the services up one by one. A start straight in a scene has no logo.
void MV2MobileServices::StartWithoutLogo() {
  MV2AchievementsAndLeaderboards::TellPlayerName();
  StartUnlessAnswered<platform::GameServices>();
  StartUnlessAnswered<platform::Payments>();
  StartUnlessAnswered<platform::Notifications>();
  StartUnlessAnswered<platform::Ads>();
  for (auto& behaviour : object().GetAll<Behaviour>()) behaviour->SetEnabled(true);
}

void MV2MobileServices::Check() { Consent::Get().CheckRegion(CheckEEARegionCallback); }

void MV2MobileServices::CheckEEARegionCallback(Consent::Region region) {
  isInEEA = region == Consent::kInside;
  Log::Info(std::string("Player is ") + (isInEEA ? "" : "not known to be ") +
            "in the European Economic Area");
  Initialization();
}

void MV2MobileServices::Initialization() {
  if (isInEEA && GMS::firstLaunch) {
    MV2PrivacyPolicy::ConstructConsentDialog();  // Accepting it starts the services.
    return;
  }
  if (isInEEA) {
    LoadMyConsentValues();
  } else {
    GMS::firstLaunch = false;
    GMS::SavePrivacyPolicy();
  }
  InitializeRuntime();
}

void MV2MobileServices::LoadMyConsentValues() {
  Consent::Get().Grant(Consent::kAds, GMS::adsConsent);
  Consent::Get().Grant(Consent::kNotifications, GMS::notificationConsent);
}

void MV2MobileServices::InitializeRuntime() {
  platform::Web::Hold(false);
  if (!MobileServices::Get().IsReady()) MobileServices::Get().Start();
}

void MV2MobileServices::EnableAllScripts() {
  if (auto rate = object().Get<MV2Rate>()) rate->SetEnabled(true);
  if (auto cloud = object().Get<MV2SavedGame>()) cloud->SetEnabled(true);
}

void MV2MobileServices::ShowRequestTrackingAuthorizationPopup() {
  Consent::Get().RequestTracking([](Consent::Tracking status) {
    constexpr const char* kNames[] = {"NotDetermined", "Authorized", "Denied", "Restricted"};
    Consent::Get().Alert(
        "Request Tracking Completed",
        std::string("Tracking authorization request completed with result: ") + kNames[status]);
  });
}

std::string MV2MobileServices::ToString() const {
  return std::string("{\"isInEEA\":") + (isInEEA ? "true}" : "false}");
}

void MV2MobileServices::Save(const std::string& key) const { Preferences::SetString(key, ToString()); }

BEHAVIOUR(MV2MobileServices)
}  // namespace game
