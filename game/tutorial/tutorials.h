#pragma once

namespace game {
struct Tutorials {
  // Who starts the game straight in some scene knows them, but for those whose progress is stored.
  static void Know();
};
}  // namespace game
