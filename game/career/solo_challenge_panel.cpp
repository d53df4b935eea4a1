#include "game/career/solo_challenge_panel.h"

#include "game/career/map_event.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(SoloChallengePanel, GoRace, Close)

std::string SpeedAttackPanel::DistanceText() {
  int length = int(engine::RoundHalfEven(distanceForSpeed * GMS::distance4Conversion));
  return std::to_string(length) + " " + GMS::distance4Text;
}

void SoloChallengePanel::Refreshed() {
  MenuTemplatePanel::Refreshed();
  if (Event().solo->measure != SoloChallenge::kSpeed) return;
  distanceText->text = SpeedAttackPanel::DistanceText();
  winModeText->text = "<sprite=gauge>" + Tr("TopSpeed");
}

void SoloChallengePanel::Progress() {
  auto& challenge = *Event().solo;
  challenge.target = first + (end - first) * Event().Progress(GMS::currentStage);
  GMS::quarterMile = !isHalfMile;  // The challenge's title names the distance.
  targetText->text =
      challenge.measure == SoloChallenge::kSpeed
          ? GMS::TargetTimeText(
                Tr("SpeedToBeat"),
                std::to_string(int(engine::RoundHalfEven(challenge.target * GMS::speedConversion))),
                GMS::speedText)
          : GMS::TargetTimeText(Tr("TimeToBeat"), GMS::Format(challenge.target), challenge.Title());
}
}  // namespace game
