#pragma once

namespace game {
struct MV2InApp {
  static bool IsInitialized() { return false; }
};
}  // namespace game
