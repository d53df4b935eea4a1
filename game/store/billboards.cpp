#include "game/store/billboards.h"

#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderables.h"
#include "engine/ui/widgets.h"
#include "game/hub/player_home.h"
#include "game/state/gms.h"
#include "game/state/languages.h"

namespace game {
using engine::Vec2, platform::BillboardService1, platform::BillboardService2;
BEHAVIOUR(Billboard1Init)
BEHAVIOUR(InitializeBillboard1)
BEHAVIOUR(Billboard1Events)
BEHAVIOUR(MenuUnitClickHandler, Tapped)
BEHAVIOUR(MyBillboard2Script)
BEHAVIOUR(StartSession)
BEHAVIOUR(Billboard2AdActivation)

namespace {
bool IsHubIntroOver() { return PlayerHome::inst && PlayerHome::inst->isAnimationFinish; }

bool IsMainCameraOnScreen() {
  auto& camera = GMS::myMainCamera;
  return camera && camera->enabled && !camera->target;
}

void OpenOrJoinSession(const std::string& configuration, const BillboardService2::Player& player) {
  auto& service = BillboardService2::Get();
  if (service.IsSessionStarted())
    service.RegisterCamera(*GMS::myMainCamera);
  else
    service.OpenSession(configuration, player, *GMS::myMainCamera);
}
}  // namespace

// ---------------------------------------------------------------- service 1

void Billboard1Init::Frame() {
  if (IsHubIntroOver()) InitiateBillboard1();
}

void Billboard1Init::InitiateBillboard1() {
  if (!IsMainCameraOnScreen()) return;
  BillboardService1::Get().SetMainCamera(*GMS::myMainCamera);
  BillboardService1::Get().Initialize({}, {.key = androidApiKey});
  SetEnabled(false);
}

void InitializeBillboard1::Started() {
  if (auto camera = engine::Camera::Main()) BillboardService1::Get().SetMainCamera(*camera);
  BillboardService1::Get().Initialize({});
}

void Billboard1Events::Enabled() {
  subscription = BillboardService1::Get().happened.Add([this](BillboardService1::News news, engine::Object*) {
    constexpr const char* kNames[] = {"SessionActivated",  "SessionActivationFailed",
                                      "SessionTerminated", "AdDelivered",
                                      "AdCompleted",       "UnitActivated",
                                      "UnitDeactivated",   "UnitActivationFailed",
                                      "UnitViewed",        "WebViewOpened"};
    engine::Log::Info(kNames[news]);
    if (news == BillboardService1::kUnitDeactivated || news == BillboardService1::kUnitActivationFailed)
      HideMesh();
  });
}

void Billboard1Events::Disabled() { BillboardService1::Get().happened.Remove(subscription); }

void Billboard1Events::HideMesh() {
  if (auto mesh = object().Get<engine::MeshRenderer>()) mesh->enabled = false;
}

Vec2 MenuUnitClickHandler::GeneratePositionPoint(Vec2 point, Vec2 size, Vec2 pivot) {
  Vec2 fromCorner = (point + size / 2.f) / size;
  return {fromCorner.x - (0.5f - pivot.x), 1 + (0.5f - pivot.y) - fromCorner.y};
}

void MenuUnitClickHandler::Tapped() {
  Vec2 middle = engine::Interface::MiddleOf(object());
  middle.y = engine::Canvas::kSize.y - middle.y;
  Vec2 point = object().Get<engine::Button>()->pointer - middle;
  BillboardService1::Get().Interact(object(),
                                    GeneratePositionPoint(point, object().rectangle->Size(), Vec2(0.5f)));
}

// ---------------------------------------------------------------- service 2

int MyBillboard2Script::GameLanguage() {
  return kLanguages[IsLanguage(GMS::language) ? GMS::language : 0].billboardNumber;
}

void MyBillboard2Script::Frame() {
  if (!GMS::playerHome || IsHubIntroOver()) StartBillboard2();
}

void MyBillboard2Script::StartBillboard2() {
  if (!IsMainCameraOnScreen() || !GMS::internetConnection) return;
  OpenOrJoinSession(
      DataAsset,
      {.language = GameLanguage(), .id = GMS::playerProfileName, .mayCollectData = GMS::adsConsent});
  SetEnabled(false);
}

void StartSession::Started() {
  if (GMS::myMainCamera) OpenOrJoinSession("", {playerAge, playerGender, playerLanguage, playerId});
}

void Billboard2AdActivation::Started() {
  if (activeForMile && GMS::distance < 405) object().SetActive(false);
}
}  // namespace game
