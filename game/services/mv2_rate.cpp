#include "game/services/mv2_rate.h"

#include "engine/scene/scenes.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "platform/browser.h"

namespace game {
BEHAVIOUR(MV2Rate)
BEHAVIOUR(RatePanel, Rate, Later)

bool MV2Rate::IsTimeToAsk() {
  return GMS::internetConnection && GMS::totalTimePlayed > 10800 && GMS::todayRaces > 4 &&
         GMS::winningStreak > 2;
}

void MV2Rate::Created() {
  if (!inst)
    engine::Scenes::OnLoaded(
        [](auto&) {
          if (inst) inst->OnSceneLoaded();
        },
        10);
  inst = this;
}

void MV2Rate::OnSceneLoaded() {
  if (GMS::mainMenu && !onlyOnce && IsTimeToAsk()) Run(RequestRating());
}

// Everything else that the map has to say comes first.
engine::Sequence MV2Rate::RequestRating() {
  constexpr float kQuiet = 2;  // seconds
  co_await engine::Seconds(kQuiet);
  co_await engine::Until([] {
    return !GMS::mainMenu || (BlackScreen::isFinish && !GMS::loading && !InstantiatePanel::IsAPanelActive() &&
                              !MainMenu::IsAnEventChosen() && !GMS::aTutorialIsOn);
  });
  if (!GMS::mainMenu || GMS::loading) co_return;
  onlyOnce = true;
  InstantiatePanel::ratePanel.Show();
}

void RatePanel::Rate() {
  GameSounds::AcceptSound();
  Close();
  platform::Browser::Get().Open(GMS::updateURLAndroid);
}

void RatePanel::Later() {
  GameSounds::CancelSound();
  Close();
}

void RatePanel::Close() { InstantiatePanel::DisableRatePanel(); }
}  // namespace game
