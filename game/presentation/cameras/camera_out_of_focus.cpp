#include "game/presentation/cameras/camera_out_of_focus.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "game/career/planet.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraOutOfFocus)

namespace {
bool IsCameraAtRest() {
  if (GMS::pause || GMS::lobby || !CameraRotate::inst) return true;
  if (Planet::inst && Planet::inst->IsMakingRoom()) return false;
  auto place = Race::resultsPanelOn ? engine::Object::FindByName("CameraResultsPosition") : nullptr;
  if (!place || CameraRotate::inst->activeAndEnabled()) return CameraRotate::inst->hasReachedPosition;
  return glm::length(GMS::myMainCamera->object().Position() - place->Position()) < 0.1f;
}
}  // namespace

void CameraOutOfFocus::SetCovered(bool isCovered) {
  aPanelIsActive = isCovered;
  if (!GMS::myMainCamera || !MyPostProcessScript::inst) return;
  if (aPanelIsActive && canTakeShot && GMS::myMainCamera->enabled)
    Run(TakeTexture());
  else if (!aPanelIsActive && !canTakeShot && !GMS::myMainCamera->enabled)
    Run(ReleaseTexture());

  constexpr float kBlur = 12, kIn = 1, kOut = 0.25f;  // canvas units, seconds
  myImage->blur =
      engine::MoveTowards(myImage->blur, aPanelIsActive && myImage->enabled ? kBlur : 0,
                          kBlur / (aPanelIsActive ? kIn : kOut) * engine::Clock::unscaledDeltaTime);
}

engine::Sequence CameraOutOfFocus::TakeTexture() {
  canTakeShot = false;
  MyDynamicResolutionScript::DisableScaleBuffer();
  co_await engine::Until([this] { return IsCameraAtRest() || !aPanelIsActive; });
  co_await GMS::frameDelay;
  if (aPanelIsActive) {
    MyPostProcessScript::inst->SetBackgroundScreenshot(myImage);
    engine::Log::Info("takePicture");
  } else {
    MyDynamicResolutionScript::RefreshScaleBuffer();
    canTakeShot = true;
  }
}

engine::Sequence CameraOutOfFocus::ReleaseTexture() {
  co_await GMS::frameDelay;
  GMS::myMainCamera->target = myImage->texture;  // The view moves again at once and sharpens on the way.
  GMS::myMainCamera->enabled = true;
  bool isCoveredAgain = false;  // By a popup that opened on the way: the view blurs from where it is.
  while (!isCoveredAgain && (myImage->blur > 0 || aPanelIsActive) && !GMS::loading) {
    co_await GMS::frameDelay;
    isCoveredAgain = aPanelIsActive && IsCameraAtRest();
  }
  GMS::myMainCamera->target = nullptr;
  GMS::myMainCamera->enabled = !isCoveredAgain;
  if (isCoveredAgain) co_return;
  myImage->enabled = false;
  MyDynamicResolutionScript::RefreshScaleBuffer();
  canTakeShot = true;
  engine::Log::Info("DeletePicture");
}

}  // namespace game
