#pragma once
#include <vector>

#include "engine/core/behaviour.h"
#include "platform/notifications.h"

namespace game {
// Reminders outside the game: events that can be played again, offers that end soon, and calls to come back,
// which the manager rewards.
class MV2PushNotifications : public engine::Behaviour {
 public:
  inline static engine::Ref<MV2PushNotifications> inst;
  static constexpr float graceTime = 300;  // seconds; an offer that ends sooner needs no reminder

  void ScheduleLocalDailyNotification();
  void ScheduleLocalMedalNotification();
  void ScheduleLocalCarAttackNotification();
  void ScheduleLocalGhostNotification();
  void ScheduleLocalCosmeticNotification();
  void ScheduleLocalTuneNotification();
  void Schedule3DaysRetentionNotification();
  void Schedule6DaysRetentionNotification();
  void Schedule10DaysRetentionNotification();
  void ScheduleStarterKitNotification();
  void ScheduleFlashSaleNotification();

  void GetPendingLocalNotifications();       // Cancels the come-back and offer reminders.
  void GetPendingRedeemMedalNotification();  // Cancels the reminder of the free crate.
  void ClearAllDeliveredNotifications();
  void ClearAllPushServiceNotifications();
  void CancelAllNotifications();

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Paused(bool paused) override;
  void Quitting() override;

 private:
  int connection = 0;
  static void InitializeNotificationModule();
  static void OnSceneLoaded();
  static void OnLocalNotificationOpened(const platform::Notifications::Content& content);
  static void OnRemoteNotificationOpened(const platform::Notifications::Content&) {}  // It brings no gift.
};
}  // namespace game
