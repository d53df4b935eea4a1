#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Keeps the car sharp and blurs what is around it: at speed, and close up.
class CameraMask : public engine::Behaviour {
 public:
  inline static engine::Ref<CameraMask> inst;
  inline static float currentDot = 0;  // 1 looking along the car, -1 facing it, 0 from the side
  inline static constexpr float maxBlurForSpeed = 0.075f, maxBlurDistance = 0.04f;
  float blurDistance = 0;  // strength of this frame

  void SetBlurDistance(float value);
  void StopMask();  // no blur for the rest of the scene

  int Order() const override { return 50; }
  void Created() override { inst = this; }
  void LateFrame() override;
  void Disabled() override { SetBlurDistance(0); }

 private:
  float targetDistance = 0;
};

}  // namespace game
