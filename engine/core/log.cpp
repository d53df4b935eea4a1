#include "engine/core/log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace engine {
namespace {
constexpr size_t kKept = 4000;
struct State {
  std::mutex mutex;
  std::vector<std::string> lines;
  std::set<std::string> once;
  int errors = 0;
};
State& Get() {
  static auto& state = *new State;
  return state;
}

void Write(const char* kind, std::string_view line, bool isError = false) {
  auto& s = Get();
  std::lock_guard lock(s.mutex);
  s.errors += isError;
  if (s.lines.size() >= 2 * kKept) s.lines.erase(s.lines.begin(), s.lines.begin() + kKept);
  s.lines.push_back(kind + std::string(line));
  if (*kind || Log::isVerbose) std::fprintf(stderr, "%s\n", s.lines.back().c_str());
}
}  // namespace

void Log::Info(std::string_view line) {
  if (enabled) Write("", line);
}
void Log::Warning(std::string_view line) { Write("warning: ", line); }
void Log::Error(std::string_view line) { Write("error: ", line, true); }
void Log::ErrorOnce(const std::string& line) {
  {
    std::lock_guard lock(Get().mutex);
    if (!Get().once.insert(line).second) return;
  }
  Error(line);
}
const std::vector<std::string>& Log::Lines() { return Get().lines; }
int Log::Errors() { return Get().errors; }
void Log::Clear() {
  auto& s = Get();
  std::lock_guard lock(s.mutex);
  s.lines.clear();
  s.once.clear();
  s.errors = 0;
}
}  // namespace engine
