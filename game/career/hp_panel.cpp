#include "game/career/hp_panel.h"

#include "game/career/map_event.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(HpPanel, CloseHP)

std::string HpPanel::MainText() {
  if (auto* refusal = MapEvent::Entered().refusal) return refusal();
  bool isProject = GMS::carSelected == 0;
  if (GMS::potential > GMS::hpBracketMax) return Tr(isProject ? "HighHpCar0" : "HighHpCar");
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
