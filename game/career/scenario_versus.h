#pragma once
#include "game/tutorial/scenario_panel.h"

namespace game {
// The boss's portrait, which animates in together with his dialog.
class ComputerScenarioPanel : public engine::Behaviour {
 public:
  void Enabled() override;
};

// What the boss of a tier says: before his championship, before the race against him, and after he has lost.
class ScenarioVersus : public ScenarioPanel {
 public:
  enum Kind { kIntroduction, kChallenge, kDefeat };
  inline static int versusScenarioNumber = 0;  // It is 3 * (tier - 1) plus the kind.
  inline static int versusScenarioNumberTouch = 0, versusScenarioMaxNumberTouch = 0;
  // Each opens a dialog of the current tier's boss. They return false if he has nothing to say.
  static bool BossIntro();
  static bool BossChallenged();
  static bool BossDefeated();
  static bool OpenMissedDefeat();  // The game may have ended before a beaten boss had spoken.

  ScenarioVersus() : ScenarioPanel(versusScenarioNumberTouch, versusScenarioMaxNumberTouch) {}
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
  static bool Open(int tier, Kind kind);
  static void Race();
};
}  // namespace game
