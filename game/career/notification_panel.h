#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// The manager welcomes a player who was away for days, with a gift.
class NotificationPanel : public SpeakerPanel {
 public:
  inline static int reward = 0;  // The gift's level, 1 to 5. It grows with the absence.

  static void Request(int gift);  // The larger gift counts while one waits.

  void CloseNotifications();
  void Enabled() override;

 protected:
  std::string Words() override;
};
}  // namespace game
