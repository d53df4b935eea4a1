#pragma once
#include <string>

#include "engine/graphics/renderer.h"

namespace engine {
// The program around the world: picture, sound, the player's data, one frame after another.
struct Program {
  // Above 0, every frame advances the game by this many seconds, however long it took.
  inline static float captureDeltaTime = 0;

  static bool Open(Renderer::Mode mode, int width, int height, const std::string& title);
  static bool Frame(float seconds, bool draw = true);  // false once the game wants to end
  static void Close();                                 // as a player leaves it

  static void RunInWindow();                    // until the player leaves
  static void Bench(const std::string& scene);  // prints how long things take
};
}  // namespace engine
