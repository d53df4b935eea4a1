#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Rows below a header that opens and closes them: the first child and those after it. The header's arrow is
// called "NAMEHeaderArrow".
class Section : public engine::Behaviour {
 public:
  bool isOpen = true;
  void Toggle();

  void Created() override;

 private:
  void TurnArrow();
};

}  // namespace game
