#pragma once
#include "engine/core/behaviour.h"

namespace game {
class CheckForInternetScript : public engine::Behaviour {
 public:
  inline static engine::Ref<CheckForInternetScript> inst;
  // Whether that check has ended, well or not; loading screens wait for them.
  inline static bool checkingDone = false, checkingWeekEndDone = false, checkingRemoteSettingsDone = false;
  void CheckForInternet() {}
  void CheckRemoteSettings() {}
  void CheckForInternetAndWeekEndOnly() {}
};
}  // namespace game
