#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// The diagnostic log. The latest lines are kept for tours and reports; warnings and errors also go to stderr.
struct Log {
  inline static bool enabled = true;     // when off, Info lines are dropped
  inline static bool isVerbose = false;  // Info lines go to stderr too
  static void Info(std::string_view line);
  static void Warning(std::string_view line);
  static void Error(std::string_view line);
  static void ErrorOnce(const std::string& line);  // the same line is written once per run
  static const std::vector<std::string>& Lines();
  static int Errors();  // how many errors were written so far
  static void Clear();
};
}  // namespace engine
