#include "game/services/mv2_mobile_services.h"

#include "engine/core/log.h"
#include "game/services/mv2_privacy_policy.h"
#include "game/state/gms.h"
#include "platform/mobile_services.h"

namespace game {
using namespace engine;
using platform::Consent, platform::MobileServices;

void MV2MobileServices::Created() {
  GMS::LoadPrivacyPolicy();
  object().Persist();
}

void MV2MobileServices::Started() { Run(Wait()); }

Sequence MV2MobileServices::Wait() {
  Check();
  co_await Until([] { return MobileServices::Get().IsReady(); });
  EnableAllScripts();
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
    GMS::openPrivacyPolicy = true;
    MV2PrivacyPolicy::ConstructConsentDialog();  // its answer starts the rest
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
  if (!MobileServices::Get().IsReady()) MobileServices::Get().Start();
}

void MV2MobileServices::EnableAllScripts() {
  for (auto& behaviour : object().GetAll<Behaviour>()) behaviour->SetEnabled(true);
}

BEHAVIOUR(MV2MobileServices)
}  // namespace game
