#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Explains the values on the builder's page.
class NotesPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<NotesPanel> inst;
  void CloseDisplayNotes();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
  engine::WiredList<engine::Object> sections{this, "noteSections"};
  engine::WiredList<engine::Object> titles{this, "noteTitles"};
};

}  // namespace game
