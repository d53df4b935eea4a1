#include "game/career/level_up_panel.h"

#include "game/career/reward_panel.h"
#include "game/hub/shared/gms_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(LevelUpPanel, CloseLevelUp)

void LevelUpPanel::OweGifts() {
  RewardPanel::Owe({{Reward::kGold, 1},
                    Reward::Of(Reward::kTokens, 3),
                    {Reward::kMechanicTune, 1},
                    {Reward::kTireGrip, 1},
                    {Reward::kShiftTime, 1}},
                   RewardPanel::kLevel);
}

void LevelUpPanel::Enabled() {
  SpeakerPanel::Enabled();
  if (auto bar = GMSPanel::inst) bar->RefreshPlayer();
  MV2AchievementsAndLeaderboards::AchievementsLevel();
  GameSounds::FireWorkSound();
  GameSounds::LevelUpSound();
}

std::string LevelUpPanel::Words() {
  return Tr("LevelUpMainText1") + " <color=accent><size=32><b>" + std::to_string(GMS::level) +
         "</b></size></color>.\n" + Tr("LevelUpMainText2");
}

void LevelUpPanel::CloseLevelUp() {
  GameSounds::AcceptSound();
  RewardPanel::ShowReward(ShowNextPanel, RewardPanel::kLevel);
  InstantiatePanel::DisableLevelUpPanel();
}

void LevelUpPanel::ShowNextPanel() { GMS::openLevelUp = false; }

// A new level refills oil and nitro, so their gauges are redrawn.
void LevelUpPanel::Disabled() {
  auto bar = GMSPanel::inst;
  if (!bar) return;
  bar->RefreshMaintenanceEffect();
  bar->RefreshMaintenance();
}
}  // namespace game
