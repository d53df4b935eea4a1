#pragma once
#include <memory>

#include "engine/core/behaviour.h"

namespace engine {
class Image;
class Texture;
}  // namespace engine

namespace game {

// The picture of the scene's main camera: its effects by the level of detail, the look of nitro, its
// resolution, and pictures taken of it.
class MyPostProcessScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyPostProcessScript> inst;
  std::shared_ptr<engine::Texture> myRenderTexture;  // the last picture taken
  engine::Setting<float> bloom{this, "bloom", 0.6f};

  // Effects that a scene may switch on, each from 0 to 1.
  engine::Setting<float> blur{this, "blur"}, pixelate{this, "pixelate"}, grayscale{this, "grayscale"};

  static bool UseAdaptiveQuality();
  static bool IsScreenDense();      // finer than an eye needs
  static float Resolution();        // that the settings ask for, as a share of the screen's
  static void ResizeBuffers();      // to that, times the dynamic scale
  void CreateRenderTexture();       // applies the settings for resolution and full screen
  void ResolveActivePostProcess();  // switches the effects by the detail level

  void SetBlurMaskValue(float value);                             // the blur distance of the camera mask
  void SetBlurMaskTexture(std::shared_ptr<engine::Texture> tex);  // only its white parts are blurred
  void SetBlurMask(std::shared_ptr<engine::Texture> tex, float value);

  void SetFullScreenForScreenShot();
  // A still picture of the scene behind a panel; the camera stops until someone switches it on.
  void SetBackgroundScreenshot(engine::Ref<engine::Image> image);

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

 private:
  bool nitroOnlyOnce = false;

  void ActivateNitro();
  void DeactivateNitro();
  void TakePicture(int width, int height);
  engine::Sequence SetFullScreenShot();
  engine::Sequence StopForBackground();
};

}  // namespace game
