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
constexpr float kShortestDisclaimer = 2;  // Seconds. Without it, quick services would leave no time to read.
constexpr engine::Color kEmbers = engine::Color::Hex(0xFF8A3C);
constexpr const char* kFirstShaders = "shaderVariantPart1";

template <class Service>
bool HasAnswered() {
  return Service::Get().HasAnswered();
}

template <class Service>
void StartService() {
  if (!HasAnswered<Service>()) Service::Get().Start();
}

// The behaviours that use a service stay switched off until it has had its time to start.
void EnableServiceUser(const std::string& name) {
  auto services = engine::Object::FindByName("MobileServices");
  if (!services) return;
  for (auto& behaviour : services->GetAll<engine::Behaviour>())
    if (auto* known = engine::BehaviourClass::Of(*behaviour); known && known->name == name)
      behaviour->SetEnabled(true);
}

bool HasTriedLogin() { return GMS::playerAlreadyTriedLogin; }

bool AreAdsSettled() {
  bool hasAds = !MV2Ads::IsAnInterstitialAdAwaited() && MV2Ads::IsARewardedVideoAdReady();
  return !GMS::internetConnection || !platform::Ads::Get().IsReady() || hasAds;
}
}  // namespace

void LogoScene::Created() { inst = this; }

void LogoScene::Started() {
  blackScreenColor = blackScreen->color;
  dissolveEffect->edge = kEmbers;
  Run(LogoStartupSteps());
}

Sequence LogoScene::WaitForService(bool (*isReady)(), float limit) {
  timeOut = 0;
  startTimeOut = true;
  while (!isReady() && timeOut <= limit) co_await engine::NextFrame();
}

Sequence LogoScene::BringUpServices() {
  co_await Until([] { return !GMS::firstLaunch; });  // The question of consent is settled.
  StartService<platform::MobileServices>();
  co_await WaitForService(HasAnswered<platform::MobileServices>);
  co_await GMS::frameDelay;
  Renderer::WarmUp(kFirstShaders);
  co_await Until([] { return Renderer::IsWarm(kFirstShaders); });
  co_await GMS::frameDelay;
  StartService<platform::GameServices>();
  co_await WaitForService(HasTriedLogin);
  StartService<platform::Payments>();
  co_await WaitForService(HasAnswered<platform::Payments>);
  EnableServiceUser("MV2InApp");
  StartService<platform::Notifications>();
  co_await WaitForService(HasAnswered<platform::Notifications>);
  EnableServiceUser("MV2PushNotifications");
  StartService<platform::Ads>();
  co_await WaitForService(HasAnswered<platform::Ads>);
  EnableServiceUser("MV2Ads");
  co_await WaitForService(AreAdsSettled, 15);
}

Sequence LogoScene::LogoStartupSteps() {
  double start = Clock::time;
  Localizatron::Instance();
  co_await GMS::frameDelay;
  blackScreen->enabled = false;
  blackScreen->color.a = 0;
  co_await BringUpServices();
  isUp = true;
  co_await Until([start] { return Clock::time >= start + kShortestDisclaimer; });
  startFadeDisclaimer = true;
  co_await GMS::secondDelay;
  co_await GMS::halfSecondDelay;
  startGriffesMain = true;
  co_await GMS::smallSecondDelay;
  Tear(0.25f, *paperTearSoundShort);
  co_await GMS::halfSecondDelay;
  startGriffesSecondary = true;
  co_await GMS::smallSecondDelay;
  Tear(0.4f, *paperTearSoundShort);
  co_await GMS::halfSecondDelay;
  startLastGriffes = true;
  co_await GMS::smallSecondDelay;
  Tear(1, *paperTearSoundLong);
  co_await GMS::twoSecondDelay;
  startFade = true;
}

void LogoScene::Tear(float dissolved, engine::SoundSource& sound) {
  dissolveEffect->factor = dissolved;
  sound.Play();
}

void LogoScene::Draw(const engine::WiredList<engine::Image>& marks) const {
  for (auto& mark : marks) mark->fillAmount = std::min(mark->fillAmount + Clock::deltaTime * speed, 1.f);
}

// A message about damaged data has to be read first.
void LogoScene::StartGame() {
  if (readyToGo || !isUp || GMS::openInformation) return;
  readyToGo = true;
  LoadingPanel::inst->StartLoadingStartGame();
}

Sequence LogoScene::StartEndCoroutine() {
  co_await GMS::smallSecondDelay;
  StartGame();
}

void LogoScene::Frame() {
  if (startTimeOut) timeOut += Clock::deltaTime;
  if (engine::Input::KeyDown("Escape") && GMS::openConnection && !GMS::loading)
    ConnectionPanel::inst->Accept();
  if (startFadeDisclaimer)
    disclaimerCanvasGroup->alpha = std::max(disclaimerCanvasGroup->alpha - Clock::deltaTime, 0.f);
  if (startGriffesMain) Draw(griffesMain);
  if (startGriffesSecondary) Draw(griffesSecondary);
  if (startLastGriffes) Draw(griffesLast);
  if (!startFade) return;
  alpha = std::min(alpha + Clock::deltaTime, 1.f);
  blackScreen->enabled = true;
  blackScreen->color = blackScreenColor.Alpha(alpha);
  if (alpha == 1) StartGame();
}
}  // namespace game
