#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Reminders outside the game.
class MV2PushNotifications : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2PushNotifications> inst;
  void Schedule10DaysRetentionNotification() {}
  void Schedule6DaysRetentionNotification() {}
  void Schedule3DaysRetentionNotification() {}
  void ScheduleStarterKitNotification() {}
  void ScheduleFlashSaleNotification() {}
  void ScheduleLocalDailyNotification() {}
  void ScheduleLocalCarAttackNotification() {}
  void ScheduleLocalGhostNotification() {}
  void ScheduleLocalCosmeticNotification() {}
  void ScheduleLocalTuneNotification() {}
  void ScheduleLocalMedalNotification() {}
  void CancelAllNotifications() {}
  void GetPendingLocalNotifications() {}
  void GetPendingRedeemMedalNotification() {}
  void ClearAllDeliveredNotifications() {}
};
}  // namespace game
