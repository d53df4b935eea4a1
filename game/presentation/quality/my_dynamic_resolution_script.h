#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Draws the 3D view smaller while the frame rate doesn't keep up, and full size again when it does.
class MyDynamicResolutionScript : public engine::Behaviour {
 public:
  inline static bool isEnabled = true;
  inline static float m_heightScale = 1;  // share of the resolution that the settings ask for

  void Started() override;
  void Frame() override;

 private:
  float minResolutionHeightScale = 0.5f;
  float timer = 0;  // s since the last change
};

}  // namespace game
