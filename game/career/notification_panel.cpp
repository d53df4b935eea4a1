#include "game/career/notification_panel.h"

#include "game/career/reward_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(NotificationPanel, CloseNotifications)

namespace {
std::vector<Reward> Gift(int level) {
  Reward money = Reward::Of(Reward::kMoney, level == 1 ? 2 : 3), tokens{Reward::kTokens, 60};
  switch (level) {
    case 3:
      return {money, tokens};
    case 4:
      return {money, tokens, {Reward::kSilver, 3}};
    case 5:
      return {money, tokens, {Reward::kGold, 1}};
    default:
      return {money};
  }
}
}  // namespace

void NotificationPanel::Enabled() {
  SpeakerPanel::Enabled();
  GMS::SaveLogOutTimeStamp();  // the same absence isn't rewarded twice
  GMS::totalTimeLoggedOutForNotification = 0;
  RewardPanel::Owe(Gift(reward));
}

std::string NotificationPanel::Words() { return Tr("NotificationPanelMainText"); }

void NotificationPanel::CloseNotifications() {
  GameSounds::AcceptSound();
  RewardPanel::ShowReward();
  InstantiatePanel::DisableNotificationPanel();
}
}  // namespace game
