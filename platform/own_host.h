#pragma once
#include <string>

#include "platform/web.h"

namespace platform {
// Stands in for the game's server when none is named, so that nothing leaves the machine: the week day comes
// from the clock, the remote settings from content/settings.json, and analytics events are dropped.
struct OwnHost {
  static constexpr const char* kAddress = "desktop:";
  static void Answer(const std::string& path, Web::Answer& answer);
};
}  // namespace platform
