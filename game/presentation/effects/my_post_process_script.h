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

  static float Resolution();        // that the settings ask for, as a share of the screen's
  void CreateRenderTexture();       // brings the picture to it
  void ResolveActivePostProcess();  // and the effects
  void SetFullScreenForScreenShot();
  // A still picture of the scene behind a panel; the camera stops until someone switches it on.
  void SetBackgroundScreenshot(engine::Ref<engine::Image> image);

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

 private:
  bool nitroOnlyOnce = false;

  void ShowNitro(bool isOn);
  void TakePicture(int width, int height);
  engine::Sequence SetFullScreenShot();
  engine::Sequence StopForBackground();
};

}  // namespace game
