#pragma once
#include "game/career/menu_template_panel.h"

// The events that each tier has besides its races. They differ in what they ask of the car, in their distance
// and in what they pay; the race results book the prizes.
namespace game {
// Every challenger pays more than the one before.
class LadderPanel : public MenuTemplatePanel {
 public:
  engine::Setting<int> moneyIncrement{this, "moneyIncrement", 200};

 protected:
  Requirement Required() override;
  void Progress() override;
};

// The prizes of the beaten challengers go into a pot, which is paid at the end.
class TournamentPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> currentMoneyPot{this, "currentMoneyPot"};
  engine::Wired<engine::Object> forfeitButton{this, "ForfeitTournament"};
  void Forfeit();  // Offers to end the tournament for its pot.

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override;
  void Progress() override;
};

// Only cars of the tier may enter, and each win pays the same.
class TierCupPanel : public MenuTemplatePanel {
 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, true}; }
  void Progress() override;
};

// The last challenger is the tier's boss, who speaks first.
class MVPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> currentMoneyPot{this, "currentMoneyPot"};
  engine::Wired<engine::Image> bossImage{this, "bossImage"};

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override;
  void Progress() override;
  void Start() override;
};
}  // namespace game
