#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// Explains the read-outs of the test drive.
class TestDriveNotesPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TestDriveNotesPanel> inst;
  void CloseNotes();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::ScrollView> scrollRect{this, "scrollRect"};
};

}  // namespace game
