#include "game/presentation/cameras/camera_mask.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraMask)

void CameraMask::LateFrame() {
  constexpr float kFar = 6, kNear = 3;
  auto car = PlayerCar();
  auto center = car ? car->Find("CarCenter") : nullptr;
  if (!center || !GMS::myMainCamera) return SetBlurDistance(0);
  auto& eye = GMS::myMainCamera->object();
  currentDot = glm::dot(center->Forward(), eye.Forward());

  bool isEditing = GMS::bodyShop || GMS::garage || GMS::createCar || GMS::mainMenu;
  auto target = isEditing && CameraRotate::inst ? CameraRotate::inst->targetObject : center;
  targetDistance = target ? glm::length(target->Position() - eye.Position()) : kFar;
  if (SpeedBlur::isBlurring) {
    blurDistance = GMS::Proportionalize(SpeedBlur::blend, 0, SpeedBlur::maxBlend, 0, maxBlurForSpeed);
  } else {
    blurDistance = GMS::ProportionalizeInverted(targetDistance, kFar, kNear, 0, maxBlurDistance);
    bool isIntro = (GMS::race || GMS::drive) && !CameraRace::isAnimationFinish;
    if (isIntro) blurDistance *= 1.25f - std::abs(currentDot);
  }
  SetBlurDistance(blurDistance);
}

void CameraMask::SetBlurDistance(float value) {
  if (auto picture = MyPostProcessScript::inst) picture->SetBlurMaskValue(value);
  engine::ScreenEffects::focusDistance = targetDistance;
}

void CameraMask::StopMask() { SetEnabled(false); }

}  // namespace game
