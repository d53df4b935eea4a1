#pragma once
#include <chrono>
#include <string>

#include "engine/core/event.h"

namespace game {
// The time that cooldowns are measured with; it stays right when the device's clock is changed.
// Stamps are texts such as "1/5/2024 0:07:09 AM", always UTC.
struct TrustedUtcClock {
  inline static engine::Event<> TimeAvailable;
  static void Poll();      // Raises TimeAvailable if the time can be trusted.
  static double UtcNow();  // seconds since 1970
  static std::chrono::year_month_day Today();
  static std::string NewTimeStamp();
  static double ReadTimeStamp(const std::string& stamp);  // An unreadable stamp reads as now.
  // The result is at most `cap`. A cap below 1 means no limit.
  static double SecondsSince(const std::string& stamp, int cap);

  static std::string Write(double time);
};
}  // namespace game
