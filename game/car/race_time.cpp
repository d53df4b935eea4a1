#include "game/car/race_time.h"

#include "engine/core/clock.h"
#include "game/state/gms.h"

namespace game {
float RaceDeltaTime() { return engine::Clock::deltaTime * GMS::myZoomTimeScale; }

engine::Sequence WaitInRaceTime(float seconds) {
  constexpr float kRoundingError = 1e-5f;
  do {
    co_await engine::NextFrame();
    seconds -= RaceDeltaTime();
  } while (seconds > kRoundingError);
}
}  // namespace game
