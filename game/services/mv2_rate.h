#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Decides on the map whether the player has raced enough, and well enough, to be asked for a rating. There is
// no store to rate the game in, so nothing follows.
class MV2Rate : public engine::Behaviour {
 public:
  inline static bool onlyOnce = false;      // The gate has been passed in this run.
  inline static bool alreadyShown = false;  // A rating request has been shown.
  inline static int tries = 0;
  static constexpr int maxRequestPerSession = 3;

  static void OnSceneLoaded();
  static void RequestRatingIOS() {}  // No store here has a rating dialog.
  static void CallBack();            // For a store that reports the end of its rating dialog.
  void Created() override;

 private:
  inline static engine::Ref<MV2Rate> inst;
};
}  // namespace game
