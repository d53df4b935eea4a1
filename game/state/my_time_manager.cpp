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
constexpr const char* kMaintenanceRuns = "GetMaintenanceStartFirstTimeStamp";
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
  isMeasured = false;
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
  if (!isMeasured) {
    isMeasured = true;
    defaultTime = TrustedUtcClock::SecondsSince(lastTimeStamp, length);
    startTime = engine::Clock::time;
  }
  timePassed = defaultTime + (engine::Clock::time - startTime);
  timeRemaining = float(length - std::trunc(timePassed));
  isRunning = timePassed < length;
  isOver = timePassed > length;
  return true;
}

// ---------------------------------------------------------------- what starts them

void MyTimeManager::DailyDone() {
  Remind(&MV2PushNotifications::ScheduleLocalDailyNotification);
  GMS::dailyCurrentChallenger = 1;
  GMS::SaveEventProgress();
  daily.Start();
}
void MyTimeManager::CarAttackDone() {
  Remind(&MV2PushNotifications::ScheduleLocalCarAttackNotification);
  GMS::carAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  carAttack.Start();
}
void MyTimeManager::GhostDone() {
  Remind(&MV2PushNotifications::ScheduleLocalGhostNotification);
  GMS::ghostAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  ghost.Start();
}
void MyTimeManager::CosmeticDone() {
  Remind(&MV2PushNotifications::ScheduleLocalCosmeticNotification);
  GMS::cosmeticAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  cosmetic.Start();
}
void MyTimeManager::TuneDone() {
  Remind(&MV2PushNotifications::ScheduleLocalTuneNotification);
  GMS::tuneAttackCurrentChallenger = 1;
  GMS::SaveEventProgress();
  tune.Start();
}

void MyTimeManager::FreeDailyRewardUsed() {
  GMS::freeDailyRewardIsOnCoolDown = true;
  GMS::SaveFreeRewards();
  freeDailyReward.Start();
}
void MyTimeManager::RedeemMedalUsed() {
  GMS::freeRedeemMedalIsOnCoolDown = true;
  GMS::SaveFreeRewards();
  Remind(&MV2PushNotifications::ScheduleLocalMedalNotification);
  redeem.Start();
}
void MyTimeManager::WatchAdUsed() {
  GMS::watchAdIsOnCoolDown = true;
  GMS::SaveFreeRewards();
  watchAd.Start();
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
}

// ---------------------------------------------------------------- the clock

void MyTimeManager::Created() { inst = this; }

void MyTimeManager::Focused(bool) {
  // The game's own time stood still meanwhile.
  for (auto* cooldown : kAll) cooldown->isMeasured = false;
}

void MyTimeManager::Frame() {
  updateTimer -= engine::Clock::deltaTime;
  if (updateTimer > 0) return;
  updateTimer = 1;
  if (!hasTimeAvailable && TrustedUtcClock::IsAvailable()) TimeAvailable();
  if (hasTimeAvailable && !GMS::logoScene) Tick();
}

void MyTimeManager::TimeAvailable() {
  getMaintenanceStartFirstTimeStamp = Preferences::GetInt(kMaintenanceRuns) == 1;
  for (auto* cooldown : kAll) cooldown->Load();
  hasTimeAvailable = true;
}

void MyTimeManager::Tick() {
  auto event = [](Cooldown& cooldown, int length, bool& isDone, bool& showInterstitial) {
    if (!cooldown.Measure(length)) return;
    isDone = cooldown.isRunning;
    if (!showInterstitial || !cooldown.isOver) return;
    showInterstitial = false;
    GMS::SaveShowInterstitial();
  };
  auto reward = [](Cooldown& cooldown, int length, bool& isAvailable, bool& isOnCoolDown, bool& isSeen) {
    if (!cooldown.Measure(length)) return false;
    isAvailable = cooldown.isOver;
    if (!isOnCoolDown || !cooldown.isOver) return false;
    isOnCoolDown = isSeen = false;
    GMS::SaveFreeRewards();
    if (auto store = InApp::inst) store->LootTabButton();
    if (auto bar = GMSPanel::inst) bar->RefreshInAppNotification();
    return true;
  };

  MeasureMaintenance();
  event(daily, GMS::dailyTimeInterval, GMS::dailyChallengeDone, DailyChallengePanel::showInterstitial);
  reward(freeDailyReward, GMS::freeDailyRewardTimeInterval, GMS::freeDailyRewardAvailable,
         GMS::freeDailyRewardIsOnCoolDown, GMS::freeDailyRewardAlreadyCheckedInApp);
  if (reward(redeem, GMS::freeRedeemMedalTimeInterval, GMS::freeRedeemMedal, GMS::freeRedeemMedalIsOnCoolDown,
             GMS::freeRedeemMedalAlreadyCheckedInApp))
    Remind(&MV2PushNotifications::GetPendingRedeemMedalNotification);
  reward(watchAd, GMS::watchAdTimeInterval, GMS::watchAdAvailable, GMS::watchAdIsOnCoolDown,
         GMS::watchAdAlreadyCheckedInApp);
  if (mvWatchAd.Measure(GMS::mvWatchAdTimeInterval)) {
    GMS::mvWatchAdDone = mvWatchAd.isOver;
    if (GMS::mvWatchAdDone && !mvWatchAdResetOnlyOnce) {
      mvWatchAdResetOnlyOnce = true;
      GMS::mvPointsBonusActivated = false;
      GMS::SaveMVPointBonusActivation();
    }
  }
  event(carAttack, GMS::carChallengeTimeInterval, GMS::carChallengeDone, CarAttackPanel::showInterstitial);
  if (starterPack.Measure(GMS::starterPackTimeInEffect)) GMS::starterPackAvailable = starterPack.isRunning;
  if (limitedOffer.Measure(GMS::limitedOfferTimeInterval))
    GMS::limitedOfferAvailable = limitedOffer.isRunning;
  if (limitedOfferCoolDown.Measure(kLimitedOfferCoolDown)) {
    GMS::limitedOfferOnCooldown = limitedOfferCoolDown.isRunning;
    if (limitedOfferCoolDown.isOver &&
        (GMS::limitedOfferStartedInBackground || GMS::limitedOfferAgainStartedInBackground)) {
      GMS::limitedOfferStartedInBackground = GMS::limitedOfferAgainStartedInBackground = false;
      GMS::limitedOfferAlreadyBought = GMS::limitedOfferAlreadyShown = false;
      GMS::limitedOfferAlreadyCheckedInApp = false;
      GMS::SaveLimitedOffer();
    }
  }
  if (weekEndCoolDown.Measure(kWeekEndCoolDown)) {
    GMS::weekEndOnCooldown = weekEndCoolDown.isRunning;
    if (weekEndCoolDown.isOver && (GMS::weekEndSaleAlreadyShown || GMS::weekEndChallengeDone)) {
      WeekEndReset();
      WeekEndInterstitalReset();
    }
  }
  if (GMS::maxStage > 5) {
    event(ghost, GMS::ghostAttackTimeInterval, GMS::ghostAttackDone, GhostAttackPanel::showInterstitial);
    event(cosmetic, GMS::cosmeticAttackTimeInterval, GMS::cosmeticAttackDone,
          CosmeticAttackPanel::showInterstitial);
  }
  if (GMS::maxStage > 6)
    event(tune, GMS::tuneAttackTimeInterval, GMS::tuneAttackDone, TuneAttackPanel::showInterstitial);
}

// ---------------------------------------------------------------- oil and nitro

void MyTimeManager::MeasureMaintenance() {
  if (!maintenance.canStart) return;
  bool isFull = GMS::oilLife == GMS::oilLifeCapacity && CarNitro::X == CarNitro::nitroCapacity;
  bool begins = !isFull && !getMaintenanceStartFirstTimeStamp;  // with the first oil or nitro that is used
  getMaintenanceStartFirstTimeStamp = !isFull;
  Preferences::SetInt(kMaintenanceRuns, !isFull);
  if (begins) maintenance.Start();
  if (isFull) {
    maintenance.isMeasured = false;
    return;
  }
  maintenance.Measure(0);
  int period = GMS::oilRefillTimeInterval - countRemains;
  int passed = int(std::clamp(maintenance.timePassed, -1e9, 1e9));
  maintenance.timeRemaining = float(period - passed);
  if (maintenance.timePassed <= period) return;
  MaintenanceReset(passed / period);
  countRemains = passed % period;
}

void MyTimeManager::MaintenanceReset(int periods) {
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

// Nobody's tank changes during a race.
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
