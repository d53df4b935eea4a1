#pragma once
#include "platform/service.h"

namespace platform {
// The date and time that cooldowns are measured with. Changing the device's clock while the game runs doesn't
// move it, and what a server says (see Web) counts more than the device.
class UtcClock : public Service<UtcClock> {
 public:
  virtual bool Available() const { return true; }  // Whether the time can be trusted.
  virtual double Now() const;                      // seconds since 1970, UTC
  virtual void Learn(double now);                  // Adopts a server's time.

 private:
  double ahead = 0;  // Seconds ahead of the device's clock as it was at the start.
};
}  // namespace platform
