#include "game/career/notification_panel.h"

#include <algorithm>

#include "game/career/reward_panel.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(NotificationPanel, CloseNotifications)

namespace {
std::vector<Reward> Gift(int level) {
  int size = level == 1 ? 2 : 3;
  Reward money{Reward::kMoney, Rewards::RewardValue(Reward::kMoney, size), size - 1},
      tokens{Reward::kTokens, 60, 3};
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

void NotificationPanel::Request(int gift) {
  reward = GMS::openNotifications ? std::max(reward, gift) : gift;
  GMS::openNotifications = true;
}

void NotificationPanel::Enabled() {
  SpeakerPanel::Enabled();
  GMS::SaveLogOutTimeStamp();  // The same absence isn't rewarded twice.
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
