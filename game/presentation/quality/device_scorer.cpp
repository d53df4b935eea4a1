#include <algorithm>
#include <cmath>

#include "engine/core/behaviour.h"
#include "engine/storage/preferences.h"
#include "game/state/gms.h"
#include "platform/device.h"

namespace game {
namespace {

// Rates the device at the first start, so that the game begins at a quality that it can hold.
class DeviceScorer : public engine::Behaviour {
  static constexpr const char* kKey = "TotalDeviceRating";
  static constexpr int kRounds = 3;

  void Created() override {
    using engine::Preferences;
    bool isRated = Preferences::HasKey(kKey);
    float total = isRated ? Preferences::GetFloat(kKey, 0) : Measure();
    if (total <= 0) return;
    GMS::totalDeviceRating = total;
    GMS::averageDeviceRating = total / kRounds;
    if (isRated && Preferences::HasKey("QualityLevel")) return;
    Preferences::SetFloat(kKey, total);
    GMS::SetSuggestedQuality();
  }

  // 24 points stand for 36 frames a second at the highest quality, and half the speed costs 6 of them. Each
  // lower level is about as much faster as its threshold is lower.
  static float Measure() {
    float total = 0;
    for (int round = 0; round < kRounds; ++round) {
      float seconds = platform::Device::Get().TimeTestFrame();
      if (seconds <= 0) return 0;
      total += std::clamp(24 - 6 * std::log2(seconds * 36), 1.f, 48.f) / kRounds;
    }
    return total;
  }
};
BEHAVIOUR(DeviceScorer)

}  // namespace
}  // namespace game
