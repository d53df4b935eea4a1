#include "game/presentation/cameras/camera_mask.h"

#include <cmath>
#include <utility>

#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraMask, StartCaptureMask)

void CameraMask::Created() {
  constexpr unsigned char kWhite[] = {255, 255, 255, 255};
  inst = this;
  myCamera = object().Get<engine::Camera>();
  defaultMask = engine::Texture::FromPixels(1, 1, kWhite, false);
}

void CameraMask::Started() {
  DefaultMask();
  enableCaptureMask = !GMS::bodyShop && !GMS::garage && !GMS::createCar && !GMS::mainMenu;
  FitMask();
}

void CameraMask::FitMask() {
  float height = float(GMS::startScreenHeight) * 0.1f;
  glm::ivec2 size = glm::max(glm::ivec2(GMS::screenRatio * height, height), 1);
  if (maskTexture && size == glm::ivec2(maskTexture->width, maskTexture->height)) return;
  myCamera->target = maskTexture = engine::Texture::Target(size.x, size.y, false);
  maskTexture->mipmaps = false;
}

bool CameraMask::UseDotProduct() { return (GMS::race || GMS::drive) && !CameraRace::isAnimationFinish; }

void CameraMask::LateFrame() {
  constexpr float kFar = 6, kNear = 3;
  if (auto car = PlayerCar(); car && !carCenter) carCenter = car->Find("CarCenter");
  if (!carCenter || !GMS::myMainCamera) return SetBlurDistance(blurDistance = 0);
  auto& eye = GMS::myMainCamera->object();
  currentDif = glm::distance(carCenter->Position(), eye.Position());
  currentDot = glm::dot(carCenter->Forward(), eye.Forward());
  bool hasMoved = std::abs(lastDif - currentDif) > 0.25f || std::abs(lastDot - currentDot) > 0.05f;
  if (enableCaptureMask && !capturingMask && hasMoved) StartCaptureMask();

  float targetDistance = currentDif;
  if (auto orbit = CameraRotate::inst; !enableCaptureMask && orbit && orbit->targetObject)
    targetDistance = glm::distance(orbit->targetObject->Position(), eye.Position());
  engine::ScreenEffects::focusDistance = targetDistance;
  if (SpeedBlur::isBlurring) {
    blurDistance = GMS::Proportionalize(SpeedBlur::blend, 0, SpeedBlur::maxBlend, 0, maxBlurForSpeed);
  } else {
    blurDistance = GMS::ProportionalizeInverted(targetDistance, kFar, kNear, 0, maxBlurDistance);
    if (UseDotProduct()) blurDistance *= 1.25f - std::abs(currentDot);
  }
  SetBlurDistance(blurDistance);
}

void CameraMask::StartCaptureMask() {
  capturingMask = true;
  Run(CaptureMask());
}

engine::Sequence CameraMask::CaptureMask() {
  auto main = GMS::myMainCamera;
  FitMask();
  myCamera->fieldOfView = main->fieldOfView, myCamera->zoom = main->zoom, myCamera->shift = main->shift;
  myCamera->enabled = true;
  co_await GMS::frameDelay;
  myCamera->enabled = capturingMask = false;
  lastDif = currentDif, lastDot = currentDot;
  lastBlurDistance = -1;  // The kind of blur depends on the direction of the view, so it is sent again.
  if (auto effects = MyPostProcessScript::inst; effects && IsEnabled())
    effects->SetBlurMaskTexture(maskTexture);
}

void CameraMask::SetBlurDistance(float value) {
  if (std::exchange(lastBlurDistance, value) == value) return;
  if (auto effects = MyPostProcessScript::inst) effects->SetBlurMaskValue(value);
}

void CameraMask::DefaultMask() {
  lastBlurDistance = 0, lastDot = -2;
  if (auto effects = MyPostProcessScript::inst) effects->SetBlurMask(defaultMask, 0);
}

}  // namespace game
