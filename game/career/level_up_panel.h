#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// The player has reached the next level, which brings the same gifts every time.
class LevelUpPanel : public SpeakerPanel {
 public:
  static void OweGifts();
  void CloseLevelUp();
  void Enabled() override;
  void Disabled() override;

 protected:
  std::string Words() override;
};
}  // namespace game
