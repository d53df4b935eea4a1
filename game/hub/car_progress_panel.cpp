#include "game/hub/car_progress_panel.h"

#include <algorithm>

#include "engine/ui/widgets.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(CarProgressPanel)

void CarProgressPanel::FillAmount() {
  auto& record = CarUpgrades::Of(PlayerHome::carDisplay);
  auto grid = ColorsAndSprites::carStageGridSprites[std::clamp(GMS::maxCarStage - 5, 0, 2)];
  for (size_t part = 0; part < CarPart::kCount; ++part) {
    int stage = record.upgrade[part], top = record.topUpgrade[part];
    backgrounds[part]->sprite = bought[part]->sprite = installed[part]->sprite = grid;
    installed[part]->color = ColorsAndSprites::stageColors[stage];
    installed[part]->fillAmount = float(stage) / float(GMS::maxCarStage);
    bought[part]->fillAmount = top > stage ? float(top) / float(GMS::maxCarStage) : 0;
    icons[part]->color = ColorsAndSprites::canTuneStageColors[canTune[part]];
    backgrounds[part]->color = icons[part]->color.Alpha(backgrounds[part]->color.a);
    stageTexts[part]->text = std::to_string(stage) + "/" + std::to_string(GMS::maxCarStage);
  }
}

// Waits until the hub has put its first car on show.
engine::Sequence CarProgressPanel::CurrentStagesStart() {
  co_await GMS::frameDelay;
  CurrentStages();
}

void CarProgressPanel::CurrentStages() {
  subPanel->SetActive(PlayerHome::carDisplay != 0);
  FillAmount();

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
