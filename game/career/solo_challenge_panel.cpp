#include "game/career/solo_challenge_panel.h"

#include "game/career/map_event.h"
#include "game/career/rewards.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(SoloChallengePanel, GoRace, Close)

void SoloChallengePanel::Enabled() {
  MenuTemplatePanel::Enabled();
  if (SoloChallenge::Chosen().measure != SoloChallenge::kSpeed) return;
  distanceText->text = GMS::GroupedText(SpeedAttackPanel::distanceForSpeed * GMS::distance4Conversion) + " " +
                       GMS::distance4Text;
  winModeText->text = Tr("TopSpeed");
  winModeText->icon = "gauge";
}

void SoloChallengePanel::Progress() {
  auto& challenge = SoloChallenge::Chosen();
  float step = (end - first) / float(challenge.total);
  challenge.target = first + step * float(challenge.challenger - 1);
  targetTitle->SetKey(challenge.measure == SoloChallenge::kSpeed ? "SpeedToBeat" : "TimeToBeat");
  targetText->text = challenge.Text(challenge.target);
  prizeText->text = Reward::kEventDone.Text();
}
}  // namespace game
