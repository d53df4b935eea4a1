#include "game/presentation/quality/quality_settings.h"

#include "engine/core/log.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(Quality_Settings)

void Quality_Settings::Enabled() {
  inst = this;
  SetQuality(GMS::useAdaptiveQuality ? GMS::tempQualityLevel : GMS::qualityLevel);
}

void Quality_Settings::SetQuality(int quality) {
  if (quality >= 0 && quality <= GMS::maxQualityLevel) GMS::SetQuality(quality);
  engine::Log::Info("set quality " + std::to_string(quality));
}

}  // namespace game
