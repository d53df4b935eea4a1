#include "game/presentation/effects/my_post_process_script.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "engine/ui/widgets.h"
#include "game/online/race/car_multiplayer_nitro.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/effects/material_property_cache.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/state/gms.h"
#include "platform/device.h"

namespace game {
BEHAVIOUR(MyPostProcessScript)

using engine::Log;
using engine::ScreenEffects;
using engine::Texture;

void MyPostProcessScript::Created() {
  inst = this;
  if (auto camera = engine::Object::FindByName("Main Camera")) {
    mainCam = camera->Get<engine::Camera>();
    vignette = camera->GetInChildren<engine::Vignette>();
    speedLines = camera->GetInChildren<engine::SpeedLines>();
    blur = camera->GetInChildren<engine::Blur_8Samples>();
  }
  auto screen = engine::Renderer::ScreenSize();
  myRenderTexture = Texture::Target(screen.x, screen.y);
}

void MyPostProcessScript::Started() {
  CreateRenderTexture();
  ResolveActivePostProcess();
}

// ---------------------------------------------------------------- effects

void MyPostProcessScript::ResolveActivePostProcess() {
  int detail = GMS::detailQualityLevel;
  ScreenEffects::colorGrading = detail > 0;
  if (vignette) vignette->active = detail > 0;
  ScreenEffects::bloom = detail > 1 ? *bloom : 0;
  if (blur) blur->active = detail > 1;
  if (auto mask = CameraMask::inst) mask->SetEnabled(detail > 1);
  ScreenEffects::antialiasing = detail > 2;
  ScreenEffects::exposure = std::exp2(GMS::screenBrightness * 2 - 1);
}

void MyPostProcessScript::Frame() {
  if (engine::Renderer::ScreenSize() != glm::ivec2(GMS::startScreenWidth, GMS::startScreenHeight))
    CreateRenderTexture();  // The player has resized the window.
  bool nitroOn = GMS::isMultiPlayer ? CarMultiplayerNitro::nitroOn : CarNitro::nitroOn;
  if (postProcessMat->empty() || !GMS::race || nitroOn == nitroOnlyOnce) return;
  nitroOnlyOnce = nitroOn;
  nitroOnlyOnce ? ActivateNitro() : DeactivateNitro();
}

void MyPostProcessScript::ActivateNitro() {
  if (GMS::detailQualityLevel <= 0) return;
  if (speedLines) {
    speedLines->active = true;
    Log::Info("Activate Speed Lines");
  }
  if (vignette) vignette->_Vignette = Texture::Load(vignetteTexture->at(1));
  Log::Info("Activate Nitro");
}

void MyPostProcessScript::DeactivateNitro() {
  if (speedLines) speedLines->active = false;
  if (vignette) vignette->_Vignette = Texture::Load(vignetteTexture->at(0));
}

// Seen along the road, the view streams away from its middle; seen from the side, the background is soft.
void MyPostProcessScript::SetBlurMaskValue(float value) {
  if (!blur) return;
  blur->_BlurDistance = value;
  blur->streaming = SpeedBlur::isBlurring ? std::abs(CameraMask::currentDot) : 0;
}

void MyPostProcessScript::SetBlurMaskTexture(std::shared_ptr<Texture> tex) {
  if (blur) blur->_Mask = std::move(tex);
}

void MyPostProcessScript::SetBlurMask(std::shared_ptr<Texture> tex, float value) {
  SetBlurMaskTexture(std::move(tex));
  SetBlurMaskValue(value);
}

// ---------------------------------------------------------------- resolution

bool MyPostProcessScript::UseAdaptiveQuality() {
  return GMS::isInDevelopment ? GMS::inst->useAdaptiveQualityInDevelopment : GMS::useAdaptiveQuality;
}

// A screen that doesn't tell its density keeps the default of `startScreenDpi`, but counts as an ordinary
// one.
bool MyPostProcessScript::IsScreenDense() {
  return GMS::startScreenDpi > GMS::targetDPI && platform::Device::Get().Dpi() > 0;
}

float MyPostProcessScript::Resolution() {
  if (!UseAdaptiveQuality()) return GMS::screenSizeMultiplicator;
  return GMS::tempScreenSizeMultiplicator * (IsScreenDense() ? GMS::targetDPI / GMS::startScreenDpi : 1);
}

void MyPostProcessScript::ResizeBuffers() {
  engine::Renderer::SetResolutionScale(Resolution() * MyDynamicResolutionScript::m_heightScale);
}

void MyPostProcessScript::CreateRenderTexture() {
  GMS::ApplyFullScreen();
  ResizeBuffers();
  float exactHeight = Resolution() * float(GMS::startScreenHeight);
  int width = int(GMS::screenRatio * exactHeight), height = int(exactHeight);
  if (GMS::startGameScene && myImage) {
    RenderIntoTexture(width, height);
    myRenderTexture->mipmaps = false;
    myImage->material = engine::Material::Named(postProcessMat)->Copy();
    myImage->texture = myImage->material->textures[MaterialPropertyCache::mainTex] = myRenderTexture;
    myImage->object().SetActive(true);
  }
  Log::Info("Set screen resolution to " + std::to_string(width) + " x " + std::to_string(height));
}

// ---------------------------------------------------------------- captures

void MyPostProcessScript::RenderIntoTexture(int width, int height) {
  myRenderTexture = Texture::Target(width, height);
  if (mainCam) mainCam->target = myRenderTexture;
}

void MyPostProcessScript::SetFullScreenForScreenShot() { Run(SetFullScreenShot()); }

engine::Sequence MyPostProcessScript::SetFullScreenShot() {
  RenderIntoTexture(GMS::startScreenWidth, GMS::startScreenHeight);
  // The screen shows the picture, too. Otherwise it would be black for that frame.
  auto place = engine::Object::FindByName("OutOfFocusImage");
  auto view = place ? place->Get<engine::Image>() : nullptr;
  if (view) view->texture = myRenderTexture, view->blur = 0, view->enabled = true;
  co_await GMS::frameDelay;
  if (view) view->enabled = false;
  if (mainCam) mainCam->target = nullptr;
  CreateRenderTexture();
}

void MyPostProcessScript::SetBackgroundScreenshot(engine::Ref<engine::Image> imageBckg) {
  float height = Resolution() * float(GMS::startScreenHeight);
  RenderIntoTexture(int(GMS::screenRatio * height), int(height));
  imageBckg->texture = myRenderTexture;
  imageBckg->enabled = true;
  Run(StopForBackground());
}

engine::Sequence MyPostProcessScript::StopForBackground() {
  co_await GMS::frameDelay;
  if (!mainCam) co_return;
  mainCam->target = nullptr;
  mainCam->enabled = false;
}

}  // namespace game
