#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// A race has ended an event or won a step of a challenge: the manager brings the prize.
class EventCompletedPanel : public SpeakerPanel {
 public:
  static void OwePrize();  // Call it when the chosen event's race is booked. It requests this popup.
  void CloseEventCompleted();
  void Enabled() override;

 protected:
  std::string Words() override;

 private:
  engine::Wired<engine::Text> titleText{this, "titleText"};
  engine::Wired<engine::Image> panelImage{this, "panelImage"}, buttonImage{this, "EventCompletedAccept"};
  static void ShowNext();
  static std::string Unlocked();
};
}  // namespace game
