#include "game/career/hp_panel.h"

#include "game/car/car_set_up.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(HpPanel, CloseHP)

std::string HpPanel::MainText() {
  if (MainMenu::menuTier)
    return Tr("TierRequirementMainText") + " " + std::to_string(GMS::currentStage) + ".";
  if (MainMenu::menuCarAttack)
    return Tr("CarRequirementMainText1") + " " + CarSetUp::CarName(GMS::carAttackRandomCarSelected) + " " +
           Tr("CarRequirementMainText2");
  if (MainMenu::menuCosmeticAttack) return Tr("CosmeticRequirementMainText");
  if (MainMenu::menuManualAttack)
    return Tr(GMS::oilLife < GMS::oilCost ? "OilRequirementMainText" : "ManualRequirementMainText");
  if (MainMenu::menuTuneAttack) return Tr("TuneRequirementMainText");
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
