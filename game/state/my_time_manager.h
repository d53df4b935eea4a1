#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace game {
// One cooldown: a time stamp, from which it runs for its length.
struct Cooldown {
  const char* name;     // in the log
  const char* key;      // of the stored stamp
  bool always = false;  // runs from the first start on

  std::string lastTimeStamp;
  double timePassed = 0;
  float timeRemaining = 0;  // seconds; 0 or less when it is over
  bool isRunning = false, isOver = false;
  bool canStart = false;    // there is a stamp
  bool isMeasured = false;  // from the stamp; then the game's own time goes on from there

  void Start();  // from now: takes a new stamp and stores it
  void Save();
  void Load();
  bool Measure(int length);               // false: there is nothing to measure
  double defaultTime = 0, startTime = 0;  // passed at that measurement, and the game's time then
};

// The cooldown clock. Once a second it tells how much of each cooldown is left, keeps the flags of GMS that
// depend on it, and does what is due when one is over. It stands still until there is a time to be trusted.
class MyTimeManager : public engine::Behaviour {
 public:
  inline static engine::Ref<MyTimeManager> inst;

  inline static Cooldown maintenance{"Maintenance", "MaintenanceLastTimeStamp", true};
  inline static Cooldown daily{"Daily challenge", "DailyLastTimeStamp"};
  inline static Cooldown freeDailyReward{"Free daily reward", "FreeDailyRewardLastTimeStamp"};
  inline static Cooldown redeem{"Redeem medal", "RedeemLastTimeStamp"};
  inline static Cooldown watchAd{"Watch Ad", "WatchAdLastTimeStamp"};
  inline static Cooldown mvWatchAd{"MV Watch Ad", "MVWatchAdLastTimeStamp"};
  inline static Cooldown carAttack{"Car Attack", "CarAttackLastTimeStamp"};
  inline static Cooldown starterPack{"Starter Pack", "StarterPackLastTimeStamp", true};
  inline static Cooldown limitedOffer{"Limited offer", "LimitedOfferLastTimeStamp"};
  inline static Cooldown limitedOfferCoolDown{"Limited offer cooldown", "LimitedOfferCoolDownLastTimeStamp"};
  inline static Cooldown weekEndCoolDown{"WeekEnd cooldown", "WeekEndCoolDownLastTimeStamp"};
  inline static Cooldown ghost{"Ghost attack", "GhostLastTimeStamp"};
  inline static Cooldown cosmetic{"Cosmetic attack", "CosmeticLastTimeStamp"};
  inline static Cooldown tune{"Tune attack", "TuneLastTimeStamp"};

  inline static bool hasTimeAvailable = false;
  inline static std::string logOutTimeStamp;                     // of the last pause or quit
  inline static bool getMaintenanceStartFirstTimeStamp = false;  // oil or nitro is below full since the stamp

  // An event is finished: its cooldown starts.
  static void DailyDone();
  static void CarAttackDone();
  static void GhostDone();
  static void CosmeticDone();
  static void TuneDone();
  // A reward is taken: its cooldown starts.
  static void FreeDailyRewardUsed();
  static void RedeemMedalUsed();
  static void WatchAdUsed();
  static void MVWatchAdUsed();

  static void WeekEndReset();
  static void WeekEndInterstitalReset();
  static void RefreshGMSPanel();

  int Order() const override { return -90; }
  void Created() override;
  void Frame() override;
  void Focused(bool focused) override;

 private:
  static void TimeAvailable();
  void Tick();
  void MeasureMaintenance();
  void MaintenanceReset(int periods);
  engine::Sequence WaitForNitro();
  float updateTimer = -1;
  int countRemains = 0;  // seconds carried over from the last refill
  inline static bool mvWatchAdResetOnlyOnce = false;
};
}  // namespace game
