#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// The manager welcomes a player who was away for days, with a gift.
class NotificationPanel : public SpeakerPanel {
 public:
  inline static int reward = 0;  // 1 .. 5, the longer the larger

  void CloseNotifications();
  void Enabled() override;

 protected:
  std::string Words() override;
};
}  // namespace game
