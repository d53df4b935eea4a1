#pragma once
#include <memory>
#include <string>

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"
#include "engine/ui/widgets.h"

namespace game {
// The camera button of the free view of a car.
class CameraCheck : public engine::Behaviour {
 public:
  void TakeScreenShotButton();
  static void CameraButton();  // leaves the free view

 private:
  engine::Ref<engine::Object> cameraScreenShot;
};

// Takes a picture each time it is shown: the scene as large as the screen, and over it the car's name and
// potential. Then the panel opens that saves and shares it.
class SaveScreenshot : public engine::Behaviour {
 public:
  inline static std::string myImageName = "MV2";
  inline static std::shared_ptr<engine::Texture> combined;  // the last picture

  void Enabled() override;

 private:
  engine::Wired<engine::Text> screenshotText{this, "screenshotText"};
  engine::Wired<engine::Camera> topImageCamera{this, "topImageCamera"};
  engine::Sequence Capture();
};
}  // namespace game
