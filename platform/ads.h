#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// The networks that show video ads, in the order in which they are asked. On the desktop the first one shows
// a rewarded video of the game's own, which is always loaded. With MV2_ADS=test it has interstitials, too.
class Ads : public StartedService<Ads> {
 public:
  static constexpr int kNetworks = 5;
  enum Kind { kInterstitial, kRewarded, kKinds };
  struct Slot {
    int network;  // Counts from 0.
    Kind kind;
    std::string placement;  // Empty for the network's default.
  };

  std::function<void(Kind, bool seenToTheEnd)> ended;
  std::function<void(const Slot&)> loaded;

  void Start() override { state = kReady; }
  // Nobody waits for a kind of ad that is never served.
  virtual bool Serves(Kind kind) const {
    return IsReady() && (kind == kRewarded || Environment("MV2_ADS") == "test");
  }
  virtual bool IsUp(int network) const { return network == 0; }
  virtual void StartNetwork(int network) {}  // The desktop's network is up from the start.
  virtual void Load(const Slot& slot) {
    if (loaded && HasLoaded(slot)) loaded(slot);
  }
  virtual bool HasLoaded(const Slot& slot) const { return IsUp(slot.network) && Serves(slot.kind); }
  virtual void Show(const Slot& slot);
};
}  // namespace platform
