/*
 * Makes a screenshot from two pictures, the scene and a watermark drawn by a camera of its own,
 * and blends them. Enabling SaveScreenshot starts the capture, a sequence spread over several
 * frames, which ends by hiding its object so that it can be shown again. GMS::isTakingScreenshot
 * is set for that time and turns away further presses of the button.
 */
#include "game/services/camera_check.h"

#include <ctime>

#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/templates.h"
#include "game/garage/car_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/effects/my_post_process_script.h"
#include "game/presentation/game_sounds.h"
#include "game/services/image_helpers.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_home_panel.h"

namespace game {
BEHAVIOUR(CameraCheck, TakeScreenShotButton)
BEHAVIOUR(SaveScreenshot)

void CameraCheck::TakeScreenShotButton() {
  if (GMS::isTakingScreenshot) return;
  GameSounds::MenuButton();
  TutorialHomePanel::Done(TutorialHomePanel::kFullScreen);
  if (cameraScreenShot)
    cameraScreenShot->SetActive(true);
  else
    cameraScreenShot = engine::Templates::Create("UI/CameraScreenShot");
}

void CameraCheck::CameraButton() { GMS::cameraCheck = false; }

void SaveScreenshot::Enabled() {
  screenshotText->text =
      GMS::carName() + "\n<color=accent><sprite=potential>" +
      (GMS::potentialChecked ? std::to_string(int(engine::RoundHalfEven(CarPanel::InstalledPotential())))
                             : "--");
  Run(Capture());
}

engine::Picture SaveScreenshot::GetRTPixels(const engine::Texture& target, bool withAlpha) {
  return engine::Renderer::ReadBack(target, withAlpha);
}

engine::Sequence SaveScreenshot::Capture() {
  GMS::isTakingScreenshot = true;
  MyPostProcessScript::inst->SetFullScreenForScreenShot();
  auto scene = MyPostProcessScript::inst->myRenderTexture;
  topImageCamera->target = myRenderTexture = engine::Texture::Target(scene->width, scene->height);
  topImageCamera->enabled = true;
  // Without these layers the main camera leaves the watermark out of the scene, so it isn't in the
  // final picture twice.
  GMS::myMainCamera->layers &= ~topImageCamera->layers;
  // The camera needs this wait to render into its target before the pixels are read.
  co_await GMS::frameDelay;
  topImageCamera->enabled = false;
  topImageCamera->target = nullptr;
  // The alpha is needed here, since it decides how much of the scene shows through.
  topImage = GetRTPixels(*myRenderTexture, true);
  co_await GMS::frameDelay;
  ComposeFinalImage(*scene);
}

void SaveScreenshot::ComposeFinalImage(const engine::Texture& scene) {
  combined = ImageHelpers::AlphaBlend(GetRTPixels(scene, false), topImage);
  std::time_t now = std::time(nullptr);
  char name[40];
  // With a four-digit year the name has 25 characters, well within the buffer.
  std::strftime(name, sizeof name, "MV2 - %Y-%m-%d-%H-%M-%S", std::localtime(&now));
  myImageName = name;
  engine::Log::Info("image name = " + myImageName);
  GMS::isTakingScreenshot = false;
  InstantiatePanel::shareScreenshotPanel.Show();
  // This comes last: Disabled drops the texture and the watermark, while the combined picture is
  // static and stays for the panel.
  object().SetActive(false);
}
}  // namespace game
