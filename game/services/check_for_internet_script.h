#pragma once
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/core/event.h"
#include "platform/web.h"

namespace game {
// Finds out whether the game is online, which day of the week it is and what the remote settings say. Every
// scene change asks and waits for the three answers, but never longer than the grace time.
class CheckForInternetScript : public engine::Behaviour {
 public:
  inline static engine::Ref<CheckForInternetScript> inst;
  inline static engine::Event<> internetIsAvailable;  // Raised by every check that finds a connection.
  inline static bool checkingDone = false, checkingWeekEndDone = false, checkingRemoteSettingsDone = false;
  static constexpr float graceTime = 8;  // seconds

  void CheckForInternet();
  void CheckForInternetAndWeekEndOnly();  // Checks again, but only while offline.
  void CheckRemoteSettings();
  void CheckForDay();
  void SaveGameInBackground();
  static void AllowLoadingScene();  // The loading screen has waited long enough.

  void Created() override;
  void Frame() override;

 private:
  engine::Sequence CheckInternet();
  engine::Sequence CheckInternetOnly();
  engine::Sequence CheckWeekEnd();
  engine::Sequence EndWeekEnd();
  void TakeDay(const std::string& name, double date);
  static void RenewDailyOffers();
};
}  // namespace game
