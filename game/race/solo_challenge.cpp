#include "game/race/solo_challenge.h"

#include "engine/core/math.h"
#include "game/career/map_event.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {

bool SoloChallenge::Is(Measure measure) {
  auto* event = MapEvent::Chosen();
  return event && event->solo && event->solo->measure == measure;
}

std::string SoloChallenge::Title() const {
  if (measure == kSpeed) return Tr("TopSpeed");
  if (measure == kTo100) return GMS::generalAccelerationText;
  if (GMS::kph) return (GMS::quarterMile ? "402 " : "804 ") + GMS::fullDistanceText;
  return (GMS::quarterMile ? "1/4 " : "1/2 ") + Tr("mile");
}

std::string SoloChallenge::Text(float result) const {
  if (measure != kSpeed) return GMS::Format(result);
  return std::to_string(int(engine::RoundHalfEven(result * GMS::speedConversion))) + " " + GMS::speedText;
}

}  // namespace game
