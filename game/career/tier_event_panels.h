#pragma once
#include "game/career/menu_template_panel.h"

// The events that each tier has besides its races. They differ in what they ask of the car, in their strip
// and in what they pay; the race results book it.
namespace game {
// Every challenger pays more than the one before.
class LadderPanel : public MenuTemplatePanel {
 public:
  engine::Setting<int> moneyIncrement{this, "moneyIncrement", 200};
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  Requirement Required() override;
  void Progress() override;
};

// What its challengers would have paid goes into a pot for who beats them all.
class TournamentPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> prizeText{this, "prizeText"}, currentMoneyPot{this, "currentMoneyPot"};
  engine::Wired<engine::Object> forfeitButton{this, "ForfeitTournament"};
  void Forfeit();  // for the pot

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override;
  void Progress() override;
};

// For the cars of the tier only; each win pays the same.
class TierCupPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> prizeText{this, "prizeText"};

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override { return RaceMode{true, true}; }
  void Progress() override;
};

// The last challenger is the tier's boss, who speaks first.
class MVPanel : public MenuTemplatePanel {
 public:
  engine::Wired<engine::Text> prizeText{this, "prizeText"}, currentMoneyPot{this, "currentMoneyPot"};
  engine::Wired<engine::Image> bossImage{this, "bossImage"};

 protected:
  Requirement Required() override;
  std::optional<RaceMode> Mode() override;
  void Progress() override;
  void Start() override;
};
}  // namespace game
