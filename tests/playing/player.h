#pragma once
#include <sys/mman.h>

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/world.h"
#include "engine/input/input.h"

namespace playing {
using engine::Object, engine::Vec2;

// Zeroed memory that outlives the sessions, each of which is a process of its own.
template <class T>
T& Shared() {
  constexpr int kAccess = PROT_READ | PROT_WRITE, kKind = MAP_SHARED | MAP_ANONYMOUS;
  return *new (mmap(nullptr, sizeof(T), kAccess, kKind, -1, 0)) T();
}

// Plays the whole game without a window, by touches and keys alone. It may read the game's state to decide
// what to do, but never writes it. A logged error ends the play with a report of the last steps.
class Player {
 public:
  // Starts the game at its logo in a process of its own, as a player's next start would, and runs `play`.
  // Returns false, after printing why, if the play failed, crashed or hung.
  static bool Session(const std::string& dataFolder, int seed, const std::function<void()>& play);
  static double& Utc();  // The game's calendar, which runs with its frames and goes on between sessions.

 protected:
  struct GameEnded {};
  struct GameKilled {};  // It ends at once, without a chance to save.
  virtual ~Player() = default;
  virtual void AfterFrame() {}

  void Frame();
  void Wait(float seconds);
  void Touch(int finger, Vec2 at, engine::Touch::Phase phase);
  void Tap(Vec2 at, int finger = 0);
  void Drag(Vec2 from, Vec2 way, int frames = 15);
  void Key(const std::string& key);
  bool Press(const std::string& name);  // Waits until the control stands still; false if it can't be touched.

  static std::vector<Object*> Touchable(
      const std::vector<std::string>& names = {});  // All controls, or those.
  static Object* Ready(const std::string& name);
  static long NumberIn(const std::string& name);  // The digits of a text on the screen; -1 without any.

  void Remember(const std::string& step);
  void Require(bool holds, const std::string& otherwise) const;

  float frameTime = 1 / 60.f;
  double seconds = 0;

 private:
  std::deque<std::string> lastSteps;
};
}  // namespace playing
