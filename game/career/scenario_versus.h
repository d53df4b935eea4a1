#pragma once

namespace game {
// What the boss of the current tier says.
struct ScenarioVersus {
  enum Kind { kIntroduction, kChallenge, kDefeat };
  inline static int versusScenarioNumber = 0;  // 3 for each tier: its first one is 3 * (tier - 1)
  static bool Open(Kind kind);                 // false when he has nothing to say
};
}  // namespace game
