#include "game/state/trusted_utc_clock.h"

#include <cmath>
#include <cstdio>

#include "engine/core/log.h"
#include "platform/clock.h"

namespace game {
using namespace std::chrono;

void TrustedUtcClock::Poll() {
  if (platform::UtcClock::Get().Available()) TimeAvailable.Raise();
}
double TrustedUtcClock::UtcNow() { return platform::UtcClock::Get().Now(); }

year_month_day TrustedUtcClock::Today() {
  return floor<days>(sys_seconds(seconds(int64_t(std::floor(UtcNow())))));
}

std::string TrustedUtcClock::NewTimeStamp() {
  constexpr double kYear2000 = 946684800;  // A clock that is not past it has no time yet.
  double now = UtcNow();
  return Write(now > kYear2000 ? now : double(system_clock::to_time_t(system_clock::now())));
}

std::string TrustedUtcClock::Write(double time) {
  sys_seconds at(seconds(int64_t(std::floor(time))));
  auto day = floor<days>(at);
  year_month_day date = day;
  hh_mm_ss clock(at - day);
  int hour = int(clock.hours().count());
  char text[64];
  std::snprintf(text, sizeof text, "%u/%u/%d %d:%02d:%02d %s", unsigned(date.month()), unsigned(date.day()),
                int(date.year()), hour < 13 ? hour : hour - 12, int(clock.minutes().count()),
                int(clock.seconds().count()), hour > 11 ? "PM" : "AM");
  return text;
}

double TrustedUtcClock::ReadTimeStamp(const std::string& stamp) {
  int month = 0, day = 0, year = 0, hour = 0, minute = 0, second = 0, end = 0;
  char half = 0;
  bool isWhole = std::sscanf(stamp.c_str(), "%2d/%2d/%5d %2d:%2d:%2d %cM%n", &month, &day, &year, &hour,
                             &minute, &second, &half, &end) == 7 &&
                 end == int(stamp.size());
  year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
  if (!isWhole || !date.ok() || year < 2000 || year > 2199 || hour < 0 || hour > 12 || minute < 0 ||
      minute > 59 || second < 0 || second > 59 || (half != 'A' && half != 'P')) {
    engine::Log::Error("Unreadable time stamp: \"" + stamp + "\"");
    return UtcNow();
  }
  hour = hour % 12 + (half == 'P' ? 12 : 0);
  return double(
      (sys_days(date) + hours(hour) + minutes(minute) + seconds(second)).time_since_epoch().count());
}

double TrustedUtcClock::SecondsSince(const std::string& stamp, int cap) {
  double passed = UtcNow() - ReadTimeStamp(stamp);
  return cap >= 1 && passed >= cap ? cap : passed;
}
}  // namespace game
