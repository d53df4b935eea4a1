#include "game/presentation/effects/my_post_process_script.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/ui/widgets.h"
#include "game/online/car_multiplayer_nitro.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/effects/speed_blur.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/state/gms.h"
#include "platform/device.h"

namespace game {
BEHAVIOUR(MyPostProcessScript)

using engine::Log;
using engine::ScreenEffects;
using engine::Texture;

namespace {
// Blue light at the edges.
std::shared_ptr<Texture> NitroVignette() {
  constexpr int kSize = 64;
  static std::shared_ptr<Texture> made;
  if (made) return made;
  std::vector<unsigned char> pixels;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      engine::Vec2 place = (engine::Vec2(x, y) + 0.5f) * (2.f / kSize) - 1.f;
      float edge = engine::SmoothStep(0.75f, 1.5f, glm::length(place));
      for (float part : {0.05f, 0.3f, 0.9f, edge * 0.45f}) pixels.push_back((unsigned char)(part * 255));
    }
  return made = Texture::FromPixels(kSize, kSize, pixels.data());
}
}  // namespace

void MyPostProcessScript::Created() { inst = this; }

void MyPostProcessScript::Started() {
  CreateRenderTexture();
  ResolveActivePostProcess();
}

void MyPostProcessScript::Destroyed() {
  DeactivateNitro();
  SetBlurMask(nullptr, 0);
  ScreenEffects::blur = ScreenEffects::pixelate = ScreenEffects::grayscale = 0;
  inst = nullptr;
}

// ---------------------------------------------------------------- effects

void MyPostProcessScript::ResolveActivePostProcess() {
  int detail = GMS::detailQualityLevel;
  ScreenEffects::colorGrading = detail > 0;
  ScreenEffects::vignette = detail > 0 ? 0.25f : 0;
  ScreenEffects::bloom = detail > 1 ? *bloom : 0;
  ScreenEffects::blur = detail > 1 ? *blur : 0;
  ScreenEffects::antialiasing = detail > 2;
  ScreenEffects::pixelate = pixelate;
  ScreenEffects::grayscale = grayscale;
  ScreenEffects::exposure = std::exp2(GMS::screenBrightness * 2 - 1);
  if (auto mask = CameraMask::inst) mask->SetEnabled(detail > 1);
}

void MyPostProcessScript::Frame() {
  bool nitroOn = GMS::isMultiPlayer ? CarMultiplayerNitro::nitroOn : CarNitro::nitroOn;
  if (!GMS::race || nitroOn == nitroOnlyOnce) return;
  nitroOnlyOnce = nitroOn;
  nitroOnlyOnce ? ActivateNitro() : DeactivateNitro();
}

void MyPostProcessScript::ActivateNitro() {
  if (GMS::detailQualityLevel <= 0) return;
  ScreenEffects::speedLines = 1;
  Log::Info("Activate Speed Lines");
  ScreenEffects::vignettePicture = NitroVignette();
  Log::Info("Activate Nitro");
}

void MyPostProcessScript::DeactivateNitro() {
  ScreenEffects::speedLines = 0;
  ScreenEffects::vignettePicture = nullptr;
}

// Seen along the road the picture streams away from its middle; seen from the side, what lies behind the car
// is soft. A trace of both stays while the car drives, so that no shader has to be compiled on the way.
void MyPostProcessScript::SetBlurMaskValue(float value) {
  constexpr float kStream = 0.55f, kSoft = 0.6f, kTrace = 0.01f;
  float share = value / CameraMask::maxBlurForSpeed, along = std::abs(CameraMask::currentDot);
  bool isDriving = SpeedBlur::isBlurring && value > 0;
  ScreenEffects::radialBlur = isDriving ? std::max(share * along * kStream, kTrace) : 0;
  ScreenEffects::depthOfField = isDriving ? std::max(share * (1 - along) * kSoft, kTrace) : share * kSoft;
}

void MyPostProcessScript::SetBlurMaskTexture(std::shared_ptr<Texture> tex) {
  ScreenEffects::blurMask = std::move(tex);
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
  float height = Resolution() * float(GMS::startScreenHeight);
  Log::Info("Set screen resolution to " + std::to_string(int(GMS::screenRatio * height)) + " x " +
            std::to_string(int(height)));
}

// ---------------------------------------------------------------- pictures

void MyPostProcessScript::TakePicture(int width, int height) {
  myRenderTexture = Texture::Target(width, height);
  GMS::myMainCamera->target = myRenderTexture;
}

void MyPostProcessScript::SetFullScreenForScreenShot() { Run(SetFullScreenShot()); }

engine::Sequence MyPostProcessScript::SetFullScreenShot() {
  TakePicture(GMS::startScreenWidth, GMS::startScreenHeight);
  co_await GMS::frameDelay;
  GMS::myMainCamera->target = nullptr;
}

void MyPostProcessScript::SetBackgroundScreenshot(engine::Ref<engine::Image> image) {
  int height = GMS::startScreenHeight / 2;
  TakePicture(int(GMS::screenRatio * float(height)), height);
  image->texture = myRenderTexture;
  image->enabled = true;
  Run(StopForBackground());
}

engine::Sequence MyPostProcessScript::StopForBackground() {
  co_await GMS::frameDelay;
  GMS::myMainCamera->target = nullptr;
  GMS::myMainCamera->enabled = false;
}

}  // namespace game
