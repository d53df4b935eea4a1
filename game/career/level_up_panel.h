#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// The player has reached the next level, which brings the same gifts every time.
class LevelUpPanel : public SpeakerPanel {
 public:
  static void OweGifts();
  void CloseLevelUp();
  static void ShowNextPanel();  // Lets the popups go on that waited for the gifts to be collected.
  void Enabled() override;
  void Disabled() override;

 protected:
  std::string Words() override;
};
}  // namespace game
