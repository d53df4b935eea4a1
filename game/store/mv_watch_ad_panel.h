#pragma once
#include "game/hub/shared/speaker_panel.h"

namespace game {
// The manager offers twice the ranked points for a while, for a video ad.
class MVWatchAdPanel : public SpeakerPanel {
 public:
  void AcceptWatchAd();
  void CloseMVWatchAd() { Decline(); }
  static void Decline();                  // Skipping the ad declines the offer too.
  static void CollectReward();            // Grants nothing: Answer has activated the bonus.
  static void Answer(bool seenToTheEnd);  // The ad is over, or the player has declined.

 protected:
  std::string Words() override;
  void Destroyed() override { adInUse = false; }

 private:
  inline static bool adInUse = false;
};
}  // namespace game
