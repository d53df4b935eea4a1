#pragma once
#include "engine/core/behaviour.h"

namespace engine {
class Image;
}

namespace game {

// Pulses an image: it grows, fades and hides itself.
class ScaleAndOpacityEffect : public engine::Behaviour {
 public:
  inline static engine::Ref<ScaleAndOpacityEffect> inst;

  void ChangeColor(engine::Color color) { myDefaultColor = myColor = color; }

  void Created() override;
  void Enabled() override { animate = true, time = 0; }
  void Disabled() override;
  void Frame() override;

 private:
  engine::Ref<engine::Image> myImage;
  engine::Color myDefaultColor, myColor;
  bool animate = true;
  float time = 0;
};

}  // namespace game
