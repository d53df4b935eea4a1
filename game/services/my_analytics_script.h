#pragma once

namespace game {
struct MyAnalyticsScript {
  static void PlayerGroup() {}
  static void LevelUp() {}
  static void DeviceRating() {}
};
}  // namespace game
