#include "game/state/startup/logo_scene.h"

#include "engine/core/clock.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "game/hub/shared/notices.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"
#include "game/store/mv2_ads.h"
#include "platform/ads.h"
#include "platform/game_services.h"
#include "platform/mobile_services.h"
#include "platform/notifications.h"
#include "platform/payments.h"

namespace game {
using engine::Clock, engine::Renderer, engine::Sequence, engine::Until;
BEHAVIOUR(LogoScene, StartGame, StartEndCoroutine)

namespace {
constexpr float kPatience = 5, kPatienceForAds = 15;  // seconds
constexpr float kShortestDisclaimer = 2;
constexpr engine::Color kEmbers = engine::Color::Hex(0xFF8A3C);
constexpr const char* kFirstShaders = "shaderVariantPart1";

// Starts a service and waits for its answer, but not for ever. Whoever uses it stands switched off on the
// object of the services until then.
template <class Service>
Sequence BringUp(const char* user = "") {
  auto& service = Service::Get();
  if (!service.HasAnswered()) service.Start();
  double end = Clock::time + kPatience;
  co_await Until([&service, end] { return service.HasAnswered() || Clock::time > end; });
  auto services = engine::Object::FindByName("MobileServices");
  if (!services) co_return;
  for (auto& behaviour : services->template GetAll<engine::Behaviour>())
    if (auto* known = engine::BehaviourClass::Of(*behaviour); known && known->name == user)
      behaviour->SetEnabled(true);
}
}  // namespace

void LogoScene::Created() { inst = this; }

void LogoScene::Started() {
  Localizatron::Instance();
  dissolveEffect->edge = kEmbers;
  Run(LogoStartupSteps());
}

Sequence LogoScene::BringUpServices() {
  co_await Until([] { return !GMS::firstLaunch; });  // the player has answered what has to be asked
  co_await BringUp<platform::MobileServices>();
  Renderer::WarmUp(kFirstShaders);
  co_await Until([] { return Renderer::IsWarm(kFirstShaders); });
  co_await BringUp<platform::GameServices>();
  co_await BringUp<platform::Payments>("MV2InApp");
  co_await BringUp<platform::Notifications>("MV2PushNotifications");
  co_await BringUp<platform::Ads>("MV2Ads");
  double end = Clock::time + kPatienceForAds;
  co_await Until([end] {
    bool hasAds = !MV2Ads::IsAnInterstitialAdAwaited() && MV2Ads::IsARewardedVideoAdReady();
    return !GMS::internetConnection || !platform::Ads::Get().IsReady() || hasAds || Clock::time > end;
  });
}

Sequence LogoScene::LogoStartupSteps() {
  double start = Clock::time;
  co_await BringUpServices();
  isUp = true;
  co_await Until([start] { return Clock::time >= start + kShortestDisclaimer; });
  startFadeDisclaimer = true;
  co_await GMS::secondDelay;
  co_await GMS::halfSecondDelay;
  co_await Claw(griffesMain, 0.25f, false);
  co_await Claw(griffesSecondary, 0.4f, false);
  co_await Claw(griffesLast, 1, true);
  co_await GMS::secondDelay;
  startFade = true;
}

Sequence LogoScene::Claw(engine::WiredList<engine::Image>& marks, float dissolved, bool last) {
  for (auto& mark : marks) claws.push_back(mark.Get());
  co_await GMS::smallSecondDelay;
  dissolveEffect->factor = dissolved;
  (last ? paperTearSoundLong : paperTearSoundShort)->Play();
  co_await engine::Seconds(last ? 1 : 0.5f);
}

void LogoScene::StartGame() {
  if (isUp && !GMS::openInformation) LoadingPanel::inst->StartLoadingStartGame();
}

Sequence LogoScene::StartEndCoroutine() {
  co_await GMS::smallSecondDelay;
  StartGame();
}

void LogoScene::Frame() {
  if (engine::Input::KeyDown("Escape") && GMS::openConnection && !GMS::loading)
    ConnectionPanel::inst->Accept();
  if (startFadeDisclaimer)
    disclaimerCanvasGroup->alpha = std::max(disclaimerCanvasGroup->alpha - Clock::deltaTime, 0.f);
  for (auto* claw : claws) claw->fillAmount = std::min(claw->fillAmount + Clock::deltaTime * speed, 1.f);
  if (!startFade) return;
  blackScreen->enabled = true;
  blackScreen->color.a = std::min(blackScreen->color.a + Clock::deltaTime, 1.f);
  if (blackScreen->color.a == 1) StartGame();
}
}  // namespace game
