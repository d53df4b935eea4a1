#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// The diagnostic log: plain lines on stderr, the latest ones kept for tours and reports.
struct Log {
  inline static bool enabled = true;
  static void Info(std::string_view line);
  static void Warning(std::string_view line);
  static void Error(std::string_view line);
  static void ErrorOnce(const std::string& line);  // the same line is written once per run
  static const std::vector<std::string>& Lines();
  static int Errors();  // how many errors were written so far
  static void Clear();
};
}  // namespace engine
