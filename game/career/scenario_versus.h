#pragma once
#include "game/career/speaker_panel.h"

namespace game {
// What the boss of a tier says: before his championship, before the race against him, and after he has lost.
class ScenarioVersus : public SpeakerPanel {
 public:
  enum Kind { kIntroduction, kChallenge, kDefeat };
  inline static int versusScenarioNumber = 0;  // 3 for each tier: its first one is 3 * (tier - 1)
  static bool Open(Kind kind);                 // false when he has nothing to say

  void VersusScenarioAccept();  // turns the page
  void Enabled() override;

 protected:
  std::string Words() override;

 private:
  engine::Wired<engine::Text> nameText{this, "nameText"}, titleText{this, "titleText"},
      versusTouchText{this, "versusTouchText"};
  engine::Wired<engine::Image> computerImage{this, "computerImage"};
  int page = 0;

  static int Tier() { return versusScenarioNumber / 3 + 1; }
  static int Pages() { return versusScenarioNumber % 3 == kIntroduction ? 3 : 2; }
  static void Race();
};
}  // namespace game
