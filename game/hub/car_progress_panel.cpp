#include "game/hub/car_progress_panel.h"

#include "engine/ui/widgets.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(CarProgressPanel)

void CarProgressPanel::CurrentStages() {
  int car = PlayerHome::carDisplay;
  subPanel->SetActive(car != 0);
  auto& record = CarUpgrades::Of(car);
  for (size_t part = 0; part < CarPart::kCount; ++part) {
    int stage = record.upgrade[part], top = record.topUpgrade[part];
    installed[part]->color = ColorsAndSprites::stageColors[stage];
    installed[part]->fillAmount = float(stage) / float(GMS::maxCarStage);
    bought[part]->fillAmount = top > stage ? float(top) / float(GMS::maxCarStage) : 0;
    icons[part]->color = ColorsAndSprites::canTuneStageColors[canTune[part]];
  }

  struct Bonus {
    engine::Text& text;
    int percent;
    const char* key;
  };
  for (auto& [text, percent, key] : {Bonus{*xpBonusText, GMS::totalXpBonus, "XPBonusMainText"},
                                     {*moneyBonusText, GMS::totalMoneyBonus, "MoneyBonusMainText"}}) {
    text.object().SetActive(percent > 0 && PlayerHome::alreadyBought);
    text.text = "+ " + std::to_string(percent) + " % " + Tr(key);
  }
}

}  // namespace game
