#pragma once
#include <iterator>
#include <string_view>

namespace game {
// GMS::language counts these. Each has a column in the tables of content/Localization, and a button in the
// settings.
struct Language {
  const char* name;
  std::string_view code;  // as the device calls it
  int billboardNumber;
};
inline constexpr Language kLanguages[] = {{"English", "en", 10}, {"French", "fr", 14}, {"Spanish", "es", 34}};
inline constexpr int kLastLanguage = int(std::size(kLanguages)) - 1;
constexpr bool IsLanguage(int number) { return number >= 0 && number <= kLastLanguage; }
}  // namespace game
