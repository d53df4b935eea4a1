#pragma once
#include "engine/core/behaviour.h"

namespace game {
class CheckForInternetScript : public engine::Behaviour {
 public:
  inline static engine::Ref<CheckForInternetScript> inst;
  void CheckForInternet() {}
  void CheckRemoteSettings() {}
  void CheckForInternetAndWeekEndOnly() {}
};
}  // namespace game
