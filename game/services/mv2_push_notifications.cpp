#include "game/services/mv2_push_notifications.h"

#include <algorithm>
#include <string_view>

#include "engine/scene/scenes.h"
#include "game/career/notification_panel.h"
#include "game/services/check_for_internet_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/state/my_time_manager.h"
#include "platform/payments.h"

namespace game {
using platform::Notifications;
BEHAVIOUR(MV2PushNotifications)

namespace {
struct Reminder {
  const char *category, *title, *text;
};
constexpr Reminder kDaily{"daily", "DailyNotificationTitleText", "DailyNotification"};
constexpr Reminder kMedal{"medal", "FreeRedeemNotificationTitle", "RedeemMedalNotification"};
constexpr Reminder kCar{"car", "ManufacturerNotificationTitleText", "ManufacturerNotification"};
constexpr Reminder kGhost{"ghost", "GhostAttackNotificationTitleText", "GhostAttackNotification"};
constexpr Reminder kCosmetic{"cosmetic", "CosmeticAttackNotificationTitleText", "CosmeticAttackNotification"};
constexpr Reminder kTuning{"tuning", "TuneAttackNotificationTitleText", "TuneAttackNotification"};
constexpr Reminder kDay3{"day3", "Day3RetentionNotificationTitleText", "Day3RetentionNotificationMainText"};
constexpr Reminder kDay6{"day6", "Day6RetentionNotificationTitleText", "Day6RetentionNotificationMainText"};
constexpr Reminder kDay10{"day10", "Day10RetentionNotificationTitleText",
                          "Day10RetentionNotificationMainText"};
constexpr Reminder kStarterKit{"starterKit", "StarterKitNotificationTitleText",
                               "StarterKitNotificationMainText"};
constexpr Reminder kFlashSale{"flashSale", "FlashSaleNotificationTitleText", "FlashSaleNotificationMainText"};

constexpr int kDay = 86400;  // seconds

std::string Category(const Reminder& reminder) {
  return std::string("notification.category.") + reminder.category;
}

Notifications::Content ContentOf(const Reminder& reminder) {
  return {Category(reminder), Tr(reminder.title), Tr(reminder.text), "ic_stat_mvtext_icon",
          "ic_stat_mv_icon"};
}

void Schedule(const Reminder& reminder, int seconds) {
  if (GMS::MayNotify()) Notifications::Get().Schedule(ContentOf(reminder), seconds);
}

// The reminder comes when `limit` seconds of the offer are left.
void ScheduleOffer(const Reminder& reminder, bool isOffered, float remaining, int limit) {
  if (isOffered && platform::Payments::Get().Exists() && !GMS::megaSaleOn &&
      remaining >= MV2PushNotifications::graceTime + float(limit))
    Schedule(reminder, int(remaining - float(limit)));
}

void CancelPending(std::vector<Reminder> reminders) {
  Notifications::Get().ListPending([reminders](const std::vector<Notifications::Pending>& pending) {
    for (auto& one : pending)
      if (std::ranges::count(reminders, one.content.category, Category)) Notifications::Get().Cancel(one.id);
  });
}
}  // namespace

using Self = MV2PushNotifications;
void Self::ScheduleLocalDailyNotification() { Schedule(kDaily, GMS::dailyTimeInterval); }
void Self::ScheduleLocalMedalNotification() { Schedule(kMedal, GMS::freeRedeemMedalTimeInterval); }
void Self::ScheduleLocalCarAttackNotification() { Schedule(kCar, GMS::carChallengeTimeInterval); }
void Self::ScheduleLocalGhostNotification() { Schedule(kGhost, GMS::ghostAttackTimeInterval); }
void Self::ScheduleLocalCosmeticNotification() { Schedule(kCosmetic, GMS::cosmeticAttackTimeInterval); }
void Self::ScheduleLocalTuneNotification() { Schedule(kTuning, GMS::tuneAttackTimeInterval); }
void Self::Schedule3DaysRetentionNotification() { Schedule(kDay3, 3 * kDay); }
void Self::Schedule6DaysRetentionNotification() { Schedule(kDay6, 6 * kDay); }
void Self::Schedule10DaysRetentionNotification() { Schedule(kDay10, 10 * kDay); }

void Self::ScheduleStarterKitNotification() {
  ScheduleOffer(kStarterKit, GMS::starterPackAvailable && !GMS::starterPackAlreadyBought,
                MyTimeManager::starterPack.timeRemaining, GMS::starterPackTimeLimit);
}
void Self::ScheduleFlashSaleNotification() {
  ScheduleOffer(kFlashSale, GMS::limitedOfferAvailable && !GMS::limitedOfferAlreadyBought,
                MyTimeManager::limitedOffer.timeRemaining, GMS::limitedOfferAgainTimeLimit);
}

void Self::GetPendingLocalNotifications() { CancelPending({kDay3, kDay6, kDay10, kStarterKit, kFlashSale}); }
void Self::GetPendingRedeemMedalNotification() {
  CancelPending({kMedal});
  ClearAllDeliveredNotifications();
}
void Self::ClearAllDeliveredNotifications() { Notifications::Get().ClearDelivered(); }
void Self::ClearAllPushServiceNotifications() { Notifications::Get().ClearPushNotifications(); }
void Self::CancelAllNotifications() { Notifications::Get().CancelAll(); }

// ---------------------------------------------------------------- life

void Self::Created() {
  inst = this;
  static bool isHooked = false;
  if (!std::exchange(isHooked, true)) engine::Scenes::OnLoaded([](auto&) { OnSceneLoaded(); }, 10);
}

void Self::Enabled() {
  connection = CheckForInternetScript::internetIsAvailable.Add(InitializeNotificationModule);
  Notifications::Get().opened = OnLocalNotificationOpened;
  Notifications::Get().pushOpened = OnRemoteNotificationOpened;
  Notifications::Get().TellIfOpened();
  Notifications::Get().SetPushSubscription(GMS::notificationOn);
  Notifications::Get().SetPushTag("Player Group", std::string(1, GMS::playerGroup));
}

// The player may have forbidden them since they were scheduled, or chosen another language.
void Self::Quitting() {
  if (!GMS::MayNotify()) return CancelAllNotifications();
  for (auto& reminder : {kDaily, kMedal, kCar, kGhost, kCosmetic, kTuning})
    Notifications::Get().Reword(ContentOf(reminder));
}

void Self::Paused(bool paused) {
  if (!paused) return Notifications::StopWaiter();
  Quitting();
  Notifications::StartWaiter(false);
}

void Self::Disabled() {
  CheckForInternetScript::internetIsAvailable.Remove(connection);
  Notifications::Get().opened = Notifications::Get().pushOpened = nullptr;
}

void Self::InitializeNotificationModule() {
  if (!GMS::logoScene && !Notifications::Get().IsReady()) Notifications::Get().Start();
}

// Once per run, cancels the reminders that call the player back.
void Self::OnSceneLoaded() {
  static bool onlyOnce = false;
  if (onlyOnce || !inst || !inst->IsEnabled() || GMS::logoScene || !Notifications::Get().IsReady()) return;
  onlyOnce = true;
  inst->GetPendingLocalNotifications();
  inst->ClearAllDeliveredNotifications();
}

void Self::OnLocalNotificationOpened(const Notifications::Content& content) {
  for (auto& [reminder, reward] : {std::pair{kDay3, 1}, {kDay6, 4}, {kDay10, 5}})
    if (content.category == Category(reminder)) NotificationPanel::Request(reward);
}
}  // namespace game
