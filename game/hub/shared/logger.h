#pragma once
#include <string>

#include "engine/core/log.h"

namespace game {
// The debug lines of the interface; they are printed with --verbose.
struct Logger {
  static void Log(const std::string& message) { engine::Log::Info(message); }
};
}  // namespace game
