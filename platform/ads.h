#pragma once
#include <functional>

#include "platform/service.h"

namespace platform {
// The networks that show advertising films, in the order in which they are asked. The desktop has none.
class Ads : public StartedService<Ads> {
 public:
  static constexpr int kNetworks = 5;
  enum Kind {
    kInterstitial,
    kRewarded,
    kKinds
  };  // the player gets something for seeing the second to its end

  std::function<void(Kind, bool seenToTheEnd)> ended;

  virtual bool IsUp(int network) const { return false; }
  virtual void Load(int network, Kind kind) {}
  virtual bool HasLoaded(int network, Kind kind) const { return false; }
  virtual void Show(int network, Kind kind) {}
};
}  // namespace platform
