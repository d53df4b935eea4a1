#include "platform/clock.h"

#include <time.h>

#include <cmath>
#include <cstdlib>

namespace platform {
namespace {
double Read(clockid_t clock) {
  timespec t;
  clock_gettime(clock, &t);
  return double(t.tv_sec) + t.tv_nsec * 1e-9;
}
// The boot time is read from the device's clock only once. CLOCK_BOOTTIME keeps counting during sleep.
double SwitchedOn() {
  static const double at = [] {
    const char* now = std::getenv("MV2_NOW");  // Tours choose their date with it.
    return (now ? std::atof(now) : Read(CLOCK_REALTIME)) - Read(CLOCK_BOOTTIME);
  }();
  return at;
}
}  // namespace

double UtcClock::Now() const { return SwitchedOn() + Read(CLOCK_BOOTTIME) + ahead; }

void UtcClock::Learn(double now) {
  double difference = now - Now();
  if (std::abs(difference) > 5) ahead += difference;  // A server's time is rounded and delayed.
}
}  // namespace platform
