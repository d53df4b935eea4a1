#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Draws the 3D view smaller while the frame rate doesn't keep up, and full size again when it does.
class MyDynamicResolutionScript : public engine::Behaviour {
 public:
  inline static bool isEnabled = true;
  inline static float m_widthScale = 1, m_heightScale = 1;  // Shares of the resolution in the settings.
  inline static float maxResolutionWidthScale = 1, maxResolutionHeightScale = 1;

  static void DisableScaleBuffer() { isEnabled = false; }
  static void RefreshScaleBuffer() { isEnabled = true; }
  void DetermineResolution();  // Logs the times of the last frame, for diagnosis.

  void Started() override;
  void Frame() override;

 private:
  static constexpr int minWidthTarget = 1280, minHeightTarget = 720;
  static constexpr float scaleWidthIncrement = 0.05f, scaleHeightIncrement = 0.05f, refreshRate = 0.2f;
  float minResolutionWidthScale = 0.5f, minResolutionHeightScale = 0.5f;
  float timer = 0;  // Seconds since the last change.
  unsigned m_frameCount = 0;
};

}  // namespace game
