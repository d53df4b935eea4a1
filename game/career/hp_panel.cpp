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
  auto text = [](const char* key, const std::string& what = "") {
    return Localizatron::Translate(key, {what});
  };
  if (MainMenu::menuTier) return text("TierRequirementMainText", std::to_string(GMS::currentStage));
  if (MainMenu::menuCarAttack)
    return text("CarRequirementMainText", CarSetUp::CarName(GMS::carAttackRandomCarSelected));
  if (MainMenu::menuCosmeticAttack) return text("CosmeticRequirementMainText");
  if (MainMenu::menuManualAttack)
    return text(GMS::oilLife < GMS::oilCost ? "OilRequirementMainText" : "ManualRequirementMainText");
  if (MainMenu::menuTuneAttack) return text("TuneRequirementMainText");
  bool isProject = GMS::carSelected == 0;
  if (GMS::potential > GMS::hpBracketMax) return text(isProject ? "HighHpCar0" : "HighHpCar");
  return text(isProject ? "LowHpCar0" : "LowHpCar");
}

void HpPanel::Enabled() {
  nameText->text = GMS::mecanoName;
  mainText->text = MainText();
  animation->ResetAnimation();
  animation->PlayAnimation(0.2f);
}

void HpPanel::CloseHP() {
  GameSounds::inst->AcceptSound();
  GMS::openHp = false;
  InstantiateMainMenuPanel::DisableHpPanel();
}
}  // namespace game
