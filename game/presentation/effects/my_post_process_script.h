#pragma once
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen_effects.h"
#include "engine/ui/widgets.h"

namespace game {

// Controls the scene's main camera: its effects by the detail level, the look of nitro, its resolution, and
// captures of single frames.
class MyPostProcessScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyPostProcessScript> inst;
  std::shared_ptr<engine::Texture> myRenderTexture;  // The last capture, or the title's frame.

  // The effects of the main camera's profile. Those that it lacks stay empty.
  engine::Ref<engine::Vignette> vignette;
  engine::Ref<engine::SpeedLines> speedLines;
  engine::Ref<engine::Blur_8Samples> blur;

  static bool UseAdaptiveQuality();
  static bool IsScreenDense();      // True above the target density.
  static float Resolution();        // The share of the screen's resolution that the settings ask for.
  static void ResizeBuffers();      // Applies that share, times the dynamic scale.
  void CreateRenderTexture();       // Applies the settings for resolution and full screen.
  void ResolveActivePostProcess();  // Switches the effects by the detail level.

  void SetBlurMaskValue(float value);
  void SetBlurMaskTexture(std::shared_ptr<engine::Texture> tex);
  void SetBlurMask(std::shared_ptr<engine::Texture> tex, float value);

  void SetFullScreenForScreenShot();
  // Freezes the scene behind a panel. The camera stays off until the caller enables it again.
  void SetBackgroundScreenshot(engine::Ref<engine::Image> imageBckg);

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  engine::Ref<engine::Camera> mainCam;
  engine::Setting<float> bloom{this, "bloom", 0.6f};
  // The title shows its frame in `myImage` through this material. A scene without one has no nitro look.
  engine::Setting<std::string> postProcessMat{this, "postProcessMat"};
  engine::Setting<std::vector<std::string>> vignetteTexture{
      this, "vignetteTexture", {"Screens/Vignette", "Screens/NitroVignette"}};
  engine::Wired<engine::Image> myImage{this, "myImage", false};
  bool nitroOnlyOnce = false;

  void ActivateNitro();
  void DeactivateNitro();
  void RenderIntoTexture(int width, int height);
  engine::Sequence SetFullScreenShot();
  engine::Sequence StopForBackground();
};

}  // namespace game
