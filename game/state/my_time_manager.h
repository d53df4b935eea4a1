#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace game {
struct MapEvent;

// One cooldown, measured from a stored time stamp.
struct Cooldown {
  const char *name, *id;                                // Both name it in the log.
  bool always = false;                                  // It starts by itself when no stamp is stored.
  std::string key = std::string(id) + "LastTimeStamp";  // The preference key of its stamp.

  std::string lastTimeStamp;
  double timePassed = 0;
  float timeRemaining = 0;  // seconds
  bool isOver = false;
  bool canStart = false;  // It has a stamp.

  void Start();  // Takes a new stamp and stores it.
  void Save();
  void Load();
  bool Measure(int length);          // Returns false if it has no stamp.
  bool IsRunning(int length) const;  // It has a stamp that is younger.
};

// The cooldown clock. Once a second it updates the time left of each cooldown and the flags of GMS that
// depend on it, and resets what has expired. It does nothing until the clock has a trusted time.
class MyTimeManager : public engine::Behaviour {
 public:
  inline static engine::Ref<MyTimeManager> inst;

  inline static Cooldown maintenance{"Maintenance", "Maintenance", true};
  inline static Cooldown daily{"Daily challenge", "Daily"};
  inline static Cooldown freeDailyReward{"Free daily reward", "FreeDailyReward"};
  inline static Cooldown redeem{"Redeem medal", "Redeem"};
  inline static Cooldown watchAd{"Watch Ad", "WatchAd"};
  inline static Cooldown mvWatchAd{"MV Watch Ad", "MVWatchAd"};
  inline static Cooldown carAttack{"Car Attack", "CarAttack"};
  inline static Cooldown starterPack{"Starter Pack", "StarterPack", true};
  inline static Cooldown limitedOffer{"Limited offer", "LimitedOffer"};
  inline static Cooldown limitedOfferCoolDown{"Limited offer cooldown", "LimitedOfferCoolDown"};
  inline static Cooldown weekEndCoolDown{"WeekEnd cooldown", "WeekEndCoolDown"};
  inline static Cooldown ghost{"Ghost attack", "Ghost"};
  inline static Cooldown cosmetic{"Cosmetic attack", "Cosmetic"};
  inline static Cooldown tune{"Tune attack", "Tune"};

  static constexpr const char* kMaintenanceRuns = "GetMaintenanceStartFirstTimeStamp";

  inline static bool hasTimeAvailable = false;
  inline static std::string logOutTimeStamp;                     // The last pause or quit.
  inline static bool getMaintenanceStartFirstTimeStamp = false;  // The refill period is running.

  // An event is finished: its cooldown starts, and it will begin anew.
  static void EventDone(const MapEvent& event);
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
  void Destroyed() override;

 private:
  static void TimeAvailable();
  static void ResetMVWatchAd();
  static void LimitedOfferReset();
  void Tick();
  static void MeasureEvent(const MapEvent& event);
  void MeasureMaintenance();
  void MaintenanceReset(int periods);
  engine::Sequence WaitForNitro();
  int subscription = 0;
  float updateTimer = -1;
  int countRemains = 0;  // seconds carried over from the last refill
  inline static bool mvWatchAdResetOnlyOnce = false;
};
}  // namespace game
