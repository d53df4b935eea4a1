#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// A panel's entrance when it first comes into view: the object's image flashes and stretches, then its first
// child, the content, forms out of it. See UI/parts/Flashing.
class SinglePanelUIEffect : public engine::Behaviour {
 public:
  engine::Setting<bool> isHorizontal{this, "isHorizontal"};  // The flash stretches along x, or else along y.
  engine::Setting<bool> canDebug{this, "canDebug"};
  void Created() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  void Flash(float progress);
  void DissolveIn(float progress);
  void Settle(float progress);
  engine::Ref<engine::Image> myImage;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Dissolve> dissolverScript;
  engine::Color blueishColor;  // The image's own.
  bool effectStarted = false;
  float waitTime = 0, waitTimer = 0, time = 0;  // A random wait comes before the effect's own time.
};

// Pulses its object once whenever it is switched on, to show that something has changed.
class OverScaleUIEffect : public engine::Behaviour {
 public:
  void Created() override { startValueX = object().localScale.x; }
  void Frame() override;
  void Disabled() override;

 private:
  float time = 0, startValueX = 1;
};
}  // namespace game
