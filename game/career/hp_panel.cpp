#include "game/career/hp_panel.h"

#include "game/car/potential_run.h"
#include "game/career/map_event.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(HpPanel, CloseHP)

namespace {
// Taking kits out, or fitting them, can bring the car into the event's range.
bool CanBeTuned(bool isTooStrong) {
  if (isTooStrong) return PotentialRun::CheckPotential(GMS::carSelected, 0) <= GMS::hpBracketMax;
  return PotentialRun::CheckPotential(GMS::carSelected, float(GMS::maxCarStage)) >= GMS::hpBracketMin;
}
}  // namespace

std::string HpPanel::MainText() {
  if (auto* refusal = MapEvent::Entered().refusal) return refusal();
  bool isProject = GMS::carSelected == 0;
  bool isStrong = GMS::potential > GMS::hpBracketMax;
  if (!isProject && !CanBeTuned(isStrong)) return Tr(isStrong ? "TooStrongCar" : "TooWeakCar");
  if (isStrong) return Tr(isProject ? "HighHpCar0" : "HighHpCar");
  return Tr(isProject ? "LowHpCar0" : "LowHpCar");
}

void HpPanel::Enabled() {
  animation->ResetAnimation();
  animation->PlayAnimation(0.2f);
}

void HpPanel::Refreshed() {
  nameText->text = GMS::mecanoName;
  mainText->text = MainText();
}

void HpPanel::CloseHP() {
  GameSounds::AcceptSound();
  InstantiateMainMenuPanel::DisableHpPanel();
}
}  // namespace game
