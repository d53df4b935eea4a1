#pragma once
#include <memory>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"
#include "engine/storage/picture.h"
#include "engine/ui/widgets.h"

namespace game {
// The camera button of the photo view.
class CameraCheck : public engine::Behaviour {
 public:
  void TakeScreenShotButton();
  static void CameraButton();  // Leaves the photo view.

 private:
  engine::Ref<engine::Object> cameraScreenShot;
};

// Takes a full-size screenshot each time it is shown, with the car's name and potential as a watermark.
// Then it opens the panel that saves and shares the screenshot.
class SaveScreenshot : public engine::Behaviour {
 public:
  inline static std::string myImageName = "MV2";
  inline static engine::Picture combined;  // The last screenshot. It is empty when nothing is rendered.

  static engine::Picture GetRTPixels(const engine::Texture& target, bool withAlpha);

  void Enabled() override;
  void Disabled() override { myRenderTexture = nullptr, topImage = {}; }

 private:
  engine::Wired<engine::Text> screenshotText{this, "screenshotText"};
  engine::Wired<engine::Camera> topImageCamera{this, "topImageCamera"};
  std::shared_ptr<engine::Texture> myRenderTexture;  // The watermark is rendered into it.
  engine::Picture topImage;

  engine::Sequence Capture();
  void ComposeFinalImage(const engine::Texture& scene);
};
}  // namespace game
