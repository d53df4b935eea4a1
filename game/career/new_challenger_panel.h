#pragma once
#include "game/career/rewards.h"
#include "game/hub/shared/speaker_panel.h"

namespace game {
// Now and then an unknown driver asks for a race.
class NewChallengerPanel : public SpeakerPanel {
 public:
  inline static bool showInterstitial = false;  // An interstitial is due after his race.
  inline static Reward randomReward{Reward::kBronze, 10};

  void AcceptNewChallenger();
  void CloseNewChallenger();
  void Created() override;

 protected:
  std::string Words() override;

 private:
  engine::Wired<engine::Image> newChallengerImage{this, "newChallengerImage"};
};
}  // namespace game
