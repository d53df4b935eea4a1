#pragma once
#include "game/tutorial/scenario_panel.h"

namespace game {
// What the boss of a tier says: before his championship, before the race against him, and after he has lost.
class ScenarioVersus : public ScenarioPanel {
 public:
  enum Kind { kIntroduction, kChallenge, kDefeat };
  inline static int versusScenarioNumber = 0;  // 3 for each tier: its first one is 3 * (tier - 1)
  static bool Open(Kind kind);                 // false when he has nothing to say
  static bool OpenMissedDefeat();              // The game may have ended before a beaten boss had spoken.

  void Enabled() override;

 protected:
  std::string Speaker() override;
  int Pages() override { return Now() == kIntroduction ? 3 : 2; }
  std::string Page(int page) override;
  void Finish() override;

 private:
  engine::Wired<engine::Text> titleText{this, "titleText"};
  engine::Wired<engine::Image> computerImage{this, "computerImage"};

  static int Tier() { return versusScenarioNumber / 3 + 1; }
  static Kind Now() { return Kind(versusScenarioNumber % 3); }
  static void Race();
};
}  // namespace game
