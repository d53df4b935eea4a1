#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// Explains the specifications of a car.
class DisplaySpecNotesPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<DisplaySpecNotesPanel> inst;
  void CloseNotes();

  void Created() override { inst = this; }
  void Enabled() override;
  void Refreshed() override { SpecsNoteText(); }
  void Frame() override;

 private:
  using Text = engine::Text;

  Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
  Wired<Text> potentialTitle{this, "potentialTitle"}, gearRatioTitle{this, "gearRatioTitle"},
      accelerationTitle{this, "accelerationTitle"}, accelerationDescription{this, "accelerationDescription"};
  Wired<Text> etTitle{this, "etTitle"}, etDescription{this, "etDescription"};
  Wired<Text> etMileTitle{this, "etMileTitle"}, etMileDescription{this, "etMileDescription"};

  void SpecsNoteText();
};

}  // namespace game
