#include "game/state/my_time_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/car/car_nitro.h"
#include "game/career/attack_panels.h"
#include "game/career/special_event_panels.h"
#include "game/hub/shared/gms_panel.h"
#include "game/race/race_finish.h"
#include "game/services/mv2_push_notifications.h"
#include "game/state/gms.h"
#include "game/state/trusted_utc_clock.h"
#include "game/store/in_app.h"
#include "game/store/refill_panel.h"

namespace game {
using engine::Log, engine::Preferences;
BEHAVIOUR(MyTimeManager)

namespace {
constexpr int kLimitedOfferCoolDown = 86400, kWeekEndCoolDown = 259200;

Cooldown* const kAll[] = {&MyTimeManager::maintenance,     &MyTimeManager::freeDailyReward,
                          &MyTimeManager::daily,           &MyTimeManager::redeem,
                          &MyTimeManager::watchAd,         &MyTimeManager::mvWatchAd,
                          &MyTimeManager::carAttack,       &MyTimeManager::starterPack,
                          &MyTimeManager::limitedOffer,    &MyTimeManager::limitedOfferCoolDown,
                          &MyTimeManager::weekEndCoolDown, &MyTimeManager::ghost,
                          &MyTimeManager::cosmetic,        &MyTimeManager::tune};

void Remind(void (MV2PushNotifications::*schedule)()) {
  if (auto reminders = MV2PushNotifications::inst) ((*reminders).*schedule)();
}
}  // namespace

// ---------------------------------------------------------------- one cooldown

void Cooldown::Start() {
  lastTimeStamp = TrustedUtcClock::NewTimeStamp();
  Save();
}

void Cooldown::Save() {
  if (lastTimeStamp.empty()) return;
  Preferences::SetString(key, lastTimeStamp);
  canStart = true;
}

void Cooldown::Load() {
  bool isStored = Preferences::HasKey(key);
  if (!isStored && !always) return;
  lastTimeStamp = Preferences::GetString(key);
  canStart = !lastTimeStamp.empty();
  if (canStart) return;
  if (isStored) Log::Warning(std::string("Saved time stamp invalid.(") + name + ")");
  Start();
}

bool Cooldown::Measure(int length) {
  if (!canStart) return false;
  timePassed = TrustedUtcClock::SecondsSince(lastTimeStamp, length);
  // A stamp that a wrong clock has set in the future, or one that can't be read, would never run out.
  if (timePassed <= 0) {
    Start();
    timePassed = 0;
  }
  timeRemaining = float(length - std::trunc(timePassed));
  isOver = timePassed >= length;
  return true;
}

OnCooldown::operator bool() const { return cooldown.Measure(length) && !cooldown.isOver; }
const OnCooldown Offers::limitedOfferOnCooldown{MyTimeManager::limitedOfferCoolDown, kLimitedOfferCoolDown},
    Offers::weekEndOnCooldown{MyTimeManager::weekEndCoolDown, kWeekEndCoolDown};

// ---------------------------------------------------------------- what starts them

void MyTimeManager::DailyDone() {
  Remind(&MV2PushNotifications::ScheduleLocalDailyNotification);
  GMS::dailyCurrentChallenger = 1;
  GMS::SaveEventProgress();
  daily.Start();
  Log::Info("DailyDone");
}
void MyTimeManager::CarAttackDone() {
  Remind(&MV2PushNotifications::ScheduleLocalCarAttackNotification);
  GMS::carAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  carAttack.Start();
  Log::Info("CarAttackDone");
}
void MyTimeManager::GhostDone() {
  Remind(&MV2PushNotifications::ScheduleLocalGhostNotification);
  GMS::ghostAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  ghost.Start();
  Log::Info("GhostDone");
}
void MyTimeManager::CosmeticDone() {
  Remind(&MV2PushNotifications::ScheduleLocalCosmeticNotification);
  GMS::cosmeticAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  cosmetic.Start();
  Log::Info("CosmeticDone");
}
void MyTimeManager::TuneDone() {
  Remind(&MV2PushNotifications::ScheduleLocalTuneNotification);
  GMS::tuneAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  tune.Start();
  Log::Info("TuneDone");
}

void MyTimeManager::FreeDailyRewardUsed() {
  GMS::freeDailyRewardIsOnCoolDown = true;
  GMS::SaveFreeRewards();
  freeDailyReward.Start();
  Log::Info("Free Daily Reward Used");
}
void MyTimeManager::RedeemMedalUsed() {
  GMS::freeRedeemMedalIsOnCoolDown = true;
  GMS::SaveFreeRewards();
  Remind(&MV2PushNotifications::ScheduleLocalMedalNotification);
  redeem.Start();
  Log::Info("RedeemMedalUsed");
}
void MyTimeManager::WatchAdUsed() {
  GMS::watchAdIsOnCoolDown = true;
  GMS::SaveFreeRewards();
  watchAd.Start();
  Log::Info("Watch Ad Used");
}
void MyTimeManager::MVWatchAdUsed() {
  mvWatchAd.Start();
  mvWatchAdResetOnlyOnce = false;
}

void MyTimeManager::WeekEndReset() {
  GMS::weekEndOfferAlreadyBought = GMS::weekEndSaleAlreadyShown = GMS::weekEndOfferAlreadyCheckedInApp =
      false;
  GMS::weekEndCurrentChallenger = 1;
  GMS::weekEndChallengeDone = false;
  GMS::SaveWeekEndSale();
  GMS::SaveEventProgress();
}
void MyTimeManager::WeekEndInterstitalReset() {
  WeekEndChallengePanel::showInterstitial = false;
  GMS::SaveShowInterstitial();
  Log::Info("WeekEndInterstitalReset");
}
void MyTimeManager::ResetMVWatchAd() {
  GMS::mvPointsBonusActivated = false;
  GMS::SaveMVPointBonusActivation();
}
void MyTimeManager::LimitedOfferReset() {
  GMS::limitedOfferStartedInBackground = GMS::limitedOfferAgainStartedInBackground = false;
  GMS::limitedOfferAlreadyBought = GMS::limitedOfferAlreadyShown = false;
  GMS::limitedOfferAlreadyCheckedInApp = false;
  GMS::SaveLimitedOffer();
}

// ---------------------------------------------------------------- the clock

void MyTimeManager::Created() {
  inst = this;
  subscription = TrustedUtcClock::TimeAvailable.Add(TimeAvailable);
}

void MyTimeManager::Destroyed() { TrustedUtcClock::TimeAvailable.Remove(subscription); }

void MyTimeManager::Frame() {
  updateTimer -= engine::Clock::unscaledDeltaTime;
  if (updateTimer > 0) return;
  updateTimer = 1;
  TrustedUtcClock::Poll();
  if (hasTimeAvailable && !GMS::logoScene) Tick();
}

void MyTimeManager::TimeAvailable() {
  if (hasTimeAvailable) return;
  getMaintenanceStartFirstTimeStamp =
      Preferences::GetInt(kMaintenanceRuns) == 1 && !Preferences::GetString(maintenance.key).empty();
  for (auto* cooldown : kAll) cooldown->Load();
  hasTimeAvailable = true;
}

void MyTimeManager::Tick() {
  auto event = [](Cooldown& cooldown, int length, bool& isDone, bool& showInterstitial, const char* logLine) {
    if (!cooldown.Measure(length)) return;
    isDone = !cooldown.isOver;
    if (!showInterstitial || !cooldown.isOver) return;
    showInterstitial = false;
    GMS::SaveShowInterstitial();
    Log::Info(logLine);
  };
  auto reward = [](Cooldown& cooldown, int length, bool& isAvailable, bool& isOnCoolDown, bool& isSeen,
                   const char* logLine) {
    if (!cooldown.Measure(length)) return false;
    isAvailable = cooldown.isOver;
    if (!isOnCoolDown || !cooldown.isOver) return false;
    isOnCoolDown = isSeen = false;
    GMS::SaveFreeRewards();
    if (auto store = InApp::inst) store->LootTabButton();
    if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
    Log::Info(logLine);
    return true;
  };

  MeasureMaintenance();
  event(daily, GMS::dailyTimeInterval, GMS::dailyChallengeDone, DailyChallengePanel::showInterstitial,
        "DailyInterstitalReset");
  reward(freeDailyReward, GMS::freeDailyRewardTimeInterval, GMS::freeDailyRewardAvailable,
         GMS::freeDailyRewardIsOnCoolDown, GMS::freeDailyRewardAlreadyCheckedInApp, "FreeDailyRewardReset");
  if (reward(redeem, GMS::freeRedeemMedalTimeInterval, GMS::freeRedeemMedal, GMS::freeRedeemMedalIsOnCoolDown,
             GMS::freeRedeemMedalAlreadyCheckedInApp, "RedeemMedalReset"))
    Remind(&MV2PushNotifications::GetPendingRedeemMedalNotification);
  reward(watchAd, GMS::watchAdTimeInterval, GMS::watchAdAvailable, GMS::watchAdIsOnCoolDown,
         GMS::watchAdAlreadyCheckedInApp, "Watch ad Reset");
  if (mvWatchAd.Measure(GMS::mvWatchAdTimeInterval)) {
    GMS::mvWatchAdDone = mvWatchAd.isOver;
    if (GMS::mvWatchAdDone && !mvWatchAdResetOnlyOnce) {
      mvWatchAdResetOnlyOnce = true;
      ResetMVWatchAd();
    }
  }
  event(carAttack, GMS::carChallengeTimeInterval, GMS::carChallengeDone, CarAttackPanel::showInterstitial,
        "CarAttackInterstitalReset");
  if (starterPack.Measure(GMS::starterPackTimeInEffect)) GMS::starterPackAvailable = !starterPack.isOver;
  if (limitedOffer.Measure(GMS::limitedOfferTimeInterval)) GMS::limitedOfferAvailable = !limitedOffer.isOver;
  if (limitedOfferCoolDown.Measure(kLimitedOfferCoolDown) && limitedOfferCoolDown.isOver &&
      (GMS::limitedOfferStartedInBackground || GMS::limitedOfferAgainStartedInBackground))
    LimitedOfferReset();
  if (weekEndCoolDown.Measure(kWeekEndCoolDown) && weekEndCoolDown.isOver &&
      (GMS::weekEndSaleAlreadyShown || GMS::weekEndChallengeDone)) {
    WeekEndReset();
    WeekEndInterstitalReset();
  }
  if (GMS::maxStage > 5) {
    event(ghost, GMS::ghostAttackTimeInterval, GMS::ghostAttackDone, GhostAttackPanel::showInterstitial,
          "GhostInterstitalReset");
    event(cosmetic, GMS::cosmeticAttackTimeInterval, GMS::cosmeticAttackDone,
          CosmeticAttackPanel::showInterstitial, "CosmeticInterstitalReset");
  }
  if (GMS::maxStage > 6)
    event(tune, GMS::tuneAttackTimeInterval, GMS::tuneAttackDone, TuneAttackPanel::showInterstitial,
          "TuneInterstitalReset");
}

// ---------------------------------------------------------------- oil and nitro

void MyTimeManager::MeasureMaintenance() {
  if (!maintenance.canStart) return;
  bool isFull = GMS::oilLife == GMS::oilLifeCapacity && CarNitro::X == CarNitro::nitroCapacity;
  bool begins = !isFull && !getMaintenanceStartFirstTimeStamp;
  getMaintenanceStartFirstTimeStamp = !isFull;
  if (begins) maintenance.Start();
  GMS::SaveMaintenanceTimeStamp();
  if (isFull) return;
  maintenance.Measure(0);
  int period = GMS::oilRefillTimeInterval - countRemains;
  int passed = int(std::clamp(maintenance.timePassed, -1e9, 1e9));
  maintenance.timeRemaining = float(period - passed);
  if (maintenance.timePassed <= period) return;
  MaintenanceReset(passed / period);
  countRemains = passed % period;
}

void MyTimeManager::MaintenanceReset(int periods) {
  Log::Info("time add maintenance by = " + std::to_string(periods));
  maintenance.Start();
  GMS::oilLife = std::clamp(GMS::oilLife + GMS::oilCost * float(periods), 0.f, GMS::oilLifeCapacity);
  if (GMS::race)
    Run(WaitForNitro());
  else {
    GMS::FullNitro();
    RefreshGMSPanel();
  }
  GMS::SaveMaintenance();
}

// The tank must not be refilled in the middle of a race.
engine::Sequence MyTimeManager::WaitForNitro() {
  co_await engine::Until([] { return RaceFinish::stopCars || !GMS::race; });
  GMS::FullNitro();
  RefreshGMSPanel();
}

void MyTimeManager::RefreshGMSPanel() {
  if (auto bar = GMSPanel::inst) {
    bar->RefreshMaintenanceEffect();
    bar->RefreshMaintenance();
  }
  if (auto refill = RefillPanel::inst) refill->Cost();
}
}  // namespace game
