#include "game/save/saved_game_name.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <vector>

#include "game/state/gms.h"

namespace game {
namespace {
template <class T>
std::optional<T> Number(const std::string& text) {
  T number{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}
}  // namespace

std::string SavedGameName::OfThisGame() {
  char time[32];
  std::snprintf(time, sizeof time, "%.7g",
                double(float(std::nearbyint(double(GMS::totalTimePlayed) * 1000) / 1000)));
  std::string name;
  for (auto& part :
       {GMS::myDeviceName, std::string(GMS::version), std::string(time), std::to_string(GMS::level),
        std::to_string(GMS::mvPoints), std::to_string(GMS::money), std::to_string(GMS::token)})
    name += part + GMS::splitString;
  std::erase(name, ' ');
  return name;
}

std::optional<SavedGameName> SavedGameName::Read(const std::string& name) {
  std::vector<std::string> parts;
  for (size_t from = 0, to; (to = name.find(GMS::splitString, from)) != name.npos; from = to + 1)
    parts.push_back(name.substr(from, to - from));
  if (parts.size() < 4) return {};

  constexpr size_t kLongestVersion = 4;
  bool hasVersion = parts[1].size() <= kLongestVersion;
  size_t first = hasVersion ? 2 : 1;
  auto time = Number<float>(parts[first]);
  if (!time || !(*time >= 0 && *time < 1e9f) ||
      (hasVersion && (parts.size() < 7 || !Number<float>(parts[1]))))
    return {};
  parts.resize(7);
  return SavedGameName{GMS::ConvertToAlphanumeric(parts[0]),
                       hasVersion ? parts[1] : "",
                       *time,
                       Number<int>(parts[first + 1]),
                       Number<int>(parts[first + 2]),
                       Number<int>(parts[5]),
                       Number<int>(parts[6])};
}
}  // namespace game
