#include "game/presentation/effects/speed_blur.h"

#include <algorithm>
#include <cmath>

#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(SpeedBlur)

void SpeedBlur::LateFrame() {
  auto* car = GMS::race || GMS::drive ? PlayerModel() : nullptr;
  isBlurring = car && car->currentSpeed > 0 && !Race::IsOverFor(*car) && !Race::isFinishingRace;
  blend = isBlurring
              ? std::clamp(car->carSpeed / 100 * (1.25f - std::abs(CameraMask::currentDot)), 0.f, maxBlend)
              : 0;
}

void SpeedBlur::DisableBlend() {
  if (auto mask = CameraMask::inst) mask->SetBlurDistance(0);
  blend = 0;
  isBlurring = false;
}

}  // namespace game
