#pragma once
#include <chrono>
#include <string>

namespace game {
// The time that cooldowns are measured with; it stays right when the device's clock is changed.
// Stamps are texts such as "1/5/2024 0:07:09 AM", always UTC.
struct TrustedUtcClock {
  static bool IsAvailable();
  static double UtcNow();  // seconds since 1970
  static std::chrono::year_month_day Today();
  static std::string NewTimeStamp();
  static double ReadTimeStamp(const std::string& stamp);  // an unreadable one is now
  // Never more than the cap, unless that is below 1.
  static double SecondsSince(const std::string& stamp, int cap);

  static std::string Write(double time);
};
}  // namespace game
