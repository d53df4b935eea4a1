#include "game/state/my_time_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/storage/preferences.h"
#include "game/car/car_nitro.h"
#include "game/career/map_event.h"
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

// Those of the events stand in their rows.
Cooldown* const kOthers[] = {&MyTimeManager::maintenance,    &MyTimeManager::freeDailyReward,
                             &MyTimeManager::redeem,         &MyTimeManager::watchAd,
                             &MyTimeManager::mvWatchAd,      &MyTimeManager::starterPack,
                             &MyTimeManager::limitedOffer,   &MyTimeManager::limitedOfferCoolDown,
                             &MyTimeManager::weekEndCoolDown};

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

bool Cooldown::IsRunning(int length) const {
  return canStart && TrustedUtcClock::SecondsSince(lastTimeStamp, length) < length;
}

OnCooldown::operator bool() const { return cooldown.IsRunning(length); }
const OnCooldown Offers::limitedOfferOnCooldown{MyTimeManager::limitedOfferCoolDown, kLimitedOfferCoolDown},
    Offers::weekEndOnCooldown{MyTimeManager::weekEndCoolDown, kWeekEndCoolDown};

// ---------------------------------------------------------------- what starts them

void MyTimeManager::EventDone(const MapEvent& event) {
  if (event.rest->remind) Remind(event.rest->remind);
  *event.Next() = 1;
  GMS::SaveEventProgress();
  event.rest->cooldown.Start();
  Log::Info(std::string(event.rest->cooldown.id) + "Done");
}
void MyTimeManager::DailyDone() { EventDone(MapEvent::Named("DailyChallenge")); }
void MyTimeManager::CarAttackDone() { EventDone(MapEvent::Named("CarAttack")); }
void MyTimeManager::GhostDone() { EventDone(MapEvent::Named("GhostAttack")); }
void MyTimeManager::CosmeticDone() { EventDone(MapEvent::Named("CosmeticAttack")); }
void MyTimeManager::TuneDone() { EventDone(MapEvent::Named("TuneAttack")); }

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
  for (auto* cooldown : kOthers) cooldown->Load();
  for (auto& event : MapEvent::All())
    if (event.rest) event.rest->cooldown.Load();
  hasTimeAvailable = true;
}

// A done event is closed until its cooldown is over. Then an ad may follow it again.
void MyTimeManager::MeasureEvent(const MapEvent& event) {
  auto& rest = event.rest;
  if (!rest || GMS::maxStage < rest->firstTier || !rest->cooldown.Measure(rest->length)) return;
  rest->isDone = !rest->cooldown.isOver;
  if (!event.showInterstitial || !*event.showInterstitial || rest->isDone) return;
  *event.showInterstitial = false;
  GMS::SaveShowInterstitial();
  Log::Info(std::string(rest->cooldown.id) + "InterstitalReset");
}

void MyTimeManager::Tick() {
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
  for (auto& event : MapEvent::All()) MeasureEvent(event);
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
