#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// The manager offers twice the ranked points for a while, for a film.
class MVWatchAdPanel : public SpeakerPanel {
 public:
  void AcceptWatchAd();
  void CloseMVWatchAd();
  static void Answer(bool seenToTheEnd);  // the film is over, or nobody wants it

 protected:
  std::string Words() override;
};
}  // namespace game
