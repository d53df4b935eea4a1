#pragma once
#include "game/career/menu_template_panel.h"

namespace game {
// The single race of a tier. The player chooses the stake, and with it the opponent, the distance and the
// win mode.
class RacePanel : public MenuTemplatePanel {
 public:
  inline static engine::Ref<RacePanel> inst;
  engine::WiredList<engine::Image> stakes{this, "Stakes"}, distances{this, "Distances"},
      winModes{this, "WinModes"};

  static int Stake(int level);  // 1 novice, 2 amateur, 3 pro
  void Bet(int level);
  void ChangedDistance(bool isQuarterMile);
  void ChangedWinMode(bool winByTime);
  void CloseRace();
  void GoRace() override;
  void Created() override { inst = this; }

 protected:
  void Draw() override;
  void Progress() override;
  std::optional<RaceMode> Mode() override;

 private:
  void ChooseStake(int level);
  void ShowChoices();
  engine::Sequence Rate();
};
}  // namespace game
