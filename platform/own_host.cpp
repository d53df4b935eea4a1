#include "platform/own_host.h"

#include <chrono>

#include "engine/storage/files.h"
#include "platform/clock.h"

namespace platform {
void OwnHost::Answer(const std::string& path, Web::Answer& answer) {
  answer.status = 200;
  if (path == Web::kDayPath) {
    constexpr const char* kDays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                     "Thursday", "Friday", "Saturday"};
    std::chrono::sys_days today{std::chrono::days(long(UtcClock::Get().Now() / 86400))};
    answer.body = kDays[std::chrono::weekday(today).c_encoding()];
  } else if (path == Web::kSettingsPath) {
    answer.body = engine::Files::Read(engine::Files::Content("settings.json")).value_or("{}");
  }
  answer.isDone = true;
}
}  // namespace platform
