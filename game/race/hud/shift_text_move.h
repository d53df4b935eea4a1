#pragma once
#include "engine/core/behaviour.h"

namespace game {

// A text that drifts upwards from where its scene has put it.
class ShiftTextMove : public engine::Behaviour {
 public:
  void Restart();

  void Created() override;
  void Enabled() override { Restart(); }
  void Frame() override;

 private:
  engine::Vec2 startPosition{0};
};

}  // namespace game
