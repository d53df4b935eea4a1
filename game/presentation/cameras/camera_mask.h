#pragma once
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"

namespace game {

// Keeps the cars sharp and blurs what is around them, at speed and close up. Its small camera draws their
// silhouettes as the blur's mask whenever the view has changed; see scenes/parts/MaskCamera.
class CameraMask : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraMask> inst;
  inline static float currentDot = 0;  // 1 when looking along the car, -1 facing it, 0 from the side.
  inline static constexpr float maxBlurForSpeed = 0.075f, maxBlurDistance = 0.04f;
  float blurDistance = 0;  // The strength of the blur in this frame.

  void SetBlurDistance(float value);
  void StopMask() { SetEnabled(false); }
  void DefaultMask();
  void StartCaptureMask();
  static bool UseDotProduct();  // During an intro the blur depends on the direction of the view.

  int Order() const override { return 50; }
  void Created() override;
  void Started() override;
  void LateFrame() override;
  void Disabled() override { DefaultMask(); }

 private:
  engine::Ref<engine::Camera> myCamera;
  std::shared_ptr<engine::Texture> maskTexture, defaultMask;
  engine::Ref<engine::Object> carCenter;
  bool enableCaptureMask = true, capturingMask = false;
  float currentDif = 0;             // The distance from the main camera to the car.
  float lastDif = 0, lastDot = -2;  // The view at the last capture.
  float lastBlurDistance = -1;

  void FitMask();  // to the screen
  engine::Sequence CaptureMask();
};

}  // namespace game
