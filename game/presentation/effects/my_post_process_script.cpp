#include "game/presentation/effects/my_post_process_script.h"

#include <cmath>
#include <vector>

#include "engine/core/log.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/ui/widgets.h"
#include "game/car/car_nitro.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/quality/my_dynamic_resolution_script.h"
#include "game/state/gms.h"
#include "platform/device.h"

namespace game {
BEHAVIOUR(MyPostProcessScript)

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
  ShowNitro(false);
  inst = nullptr;
}

// ---------------------------------------------------------------- effects

void MyPostProcessScript::ResolveActivePostProcess() {
  int detail = GMS::detailQualityLevel;
  ScreenEffects::vignette = detail > 0 ? 0.25f : 0;
  ScreenEffects::bloom = detail > 1 ? *bloom : 0;
  ScreenEffects::exposure = std::exp2(GMS::screenBrightness * 2 - 1);
  if (auto mask = CameraMask::inst) mask->SetEnabled(detail > 1);
}

void MyPostProcessScript::Frame() {
  if (!GMS::race || CarNitro::nitroOn == nitroOnlyOnce) return;
  nitroOnlyOnce = CarNitro::nitroOn;
  ShowNitro(nitroOnlyOnce && GMS::detailQualityLevel > 0);
}

void MyPostProcessScript::ShowNitro(bool isOn) {
  ScreenEffects::speedLines = isOn ? 1 : 0;
  ScreenEffects::vignettePicture = isOn ? NitroVignette() : nullptr;
}

// ---------------------------------------------------------------- resolution

float MyPostProcessScript::Resolution() {
  bool isAdaptive =
      GMS::isInDevelopment ? GMS::inst->useAdaptiveQualityInDevelopment : GMS::useAdaptiveQuality;
  if (!isAdaptive) return GMS::screenSizeMultiplicator;
  bool isDense = platform::Device::Get().Dpi() > GMS::targetDPI;  // finer than an eye needs
  return GMS::tempScreenSizeMultiplicator * (isDense ? GMS::targetDPI / GMS::startScreenDpi : 1);
}

void MyPostProcessScript::CreateRenderTexture() {
  engine::Renderer::SetResolutionScale(Resolution() * MyDynamicResolutionScript::m_heightScale);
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
