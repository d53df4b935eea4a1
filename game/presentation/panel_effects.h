#pragma once
#include "engine/core/behaviour.h"
#include "engine/core/math.h"

namespace engine {
class CanvasGroup;
class Dissolve;
class Image;
}  // namespace engine

namespace game {
// The entrance of a panel when it first comes into view: its image flashes and stretches, then the first
// child of the object, its content, forms out of it. Once it has ended later showings don't repeat it.
class SinglePanelUIEffect : public engine::Behaviour {
 public:
  engine::Setting<bool> isHorizontal{this, "isHorizontal"};  // the flash stretches along x
  void Created() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  void Scale(int axis, float length, float thickness, float t);
  engine::Ref<engine::Image> myImage;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Dissolve> dissolver;
  engine::Color myColor, ownColor;
  bool effectStarted = false;
  float time = 0;  // below 0 it waits
};

// One short pulse whenever it is switched on: something has changed.
class OverScaleUIEffect : public engine::Behaviour {
 public:
  void Frame() override;
  void Disabled() override;

 private:
  float time = 0;
};
}  // namespace game
