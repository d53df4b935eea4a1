#pragma once
#include <optional>
#include <string>

namespace game {
// The name of a saved game tells what it holds: "DeviceName~1.08~912.25~12~340~900~35~".
struct SavedGameName {
  std::string device;
  std::string version;  // Empty for games saved before 1.04.
  float timePlayed = 0;
  std::optional<int> level, mvPoints, money, token;

  static std::string OfThisGame();
  static std::optional<SavedGameName> Read(const std::string& name);  // Fails if the name is malformed.
};
}  // namespace game
