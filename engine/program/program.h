#pragma once
#include <functional>
#include <string>

#include "engine/graphics/renderer.h"

namespace engine {
// Opens the renderer, the sound and the player's data, and runs the frame loop.
struct Program {
  // Above 0, every frame advances the game by this many seconds, however long it took.
  inline static float captureDeltaTime = 0;

  static bool Open(Renderer::Mode mode, int width, int height, const std::string& title);
  static bool Frame(float seconds, bool draw = true);  // Returns false once the game wants to end.
  static void Close();                                 // Shuts down as if the player had quit.

  static void RunInWindow();  // Returns when the player leaves.
  // Prints how long things take. `play` is called every frame until it returns true, and then the frame is
  // timed.
  static void Bench(const std::string& scene, const std::function<bool()>& play = {});
};
}  // namespace engine
