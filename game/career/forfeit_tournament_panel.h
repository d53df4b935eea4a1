#pragma once
#include "game/career/speaker_panel.h"

namespace game {
// Ends a tournament between two races, for its pot.
class ForfeitTournamentPanel : public SpeakerPanel {
 public:
  static void Open();
  void ForfeitAccept();
  void ForfeitCancel();
  void Enabled() override;

 protected:
  std::string Words() override;

 private:
  engine::Wired<engine::Text> potText{this, "potText"};
  static void Close();
};
}  // namespace game
