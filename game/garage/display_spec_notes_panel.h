#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Explains the specifications of a car.
class DisplaySpecNotesPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<DisplaySpecNotesPanel> inst;
  void CloseNotes();
};

}  // namespace game
