/*
 * Lets the player set up a single race: stake, distance and win mode. The choices live in GMS, so
 * they outlast the panel and Draw can apply the last stake again. Each choice is stored first, and
 * ShowChoices then repaints all three groups from that state. ChooseStake also sets the bet and
 * the opponent's stage and rebuilds the cars, while Mode hands the distance and win mode to the
 * base class.
 */
#include "game/career/race_panel.h"

#include "game/career/main_menu.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"
#include "game/tutorial/tutorial_main_menu_panel.h"

namespace game {
using engine::Image, engine::Text;
BEHAVIOUR(RacePanel, Bet, ChangedDistance, ChangedWinMode, GoRace, CloseRace)

int RacePanel::Stake(int level) {
  // The step shrinks as the stage rises. With betMedium at 1000 and stage 1 it is 1000 / 5 = 200,
  // so the levels stake 800, 1000 and 1200. The division drops the remainder.
  int step = GMS::betMedium / (GMS::currentStage + 4);
  return GMS::betMedium + (level - 2) * step;
}

void RacePanel::Draw() {
  // A value outside 1 to 3 would read past the table in ChooseStake, so no stake is applied then.
  if (GMS::lastDifficultySelected >= 1 && GMS::lastDifficultySelected <= 3)
    ChooseStake(GMS::lastDifficultySelected);
}

void RacePanel::Progress() {
  for (int level = 1; level <= 3; ++level) {
    auto& card = stakes[size_t(level) - 1]->object();
    card.Find(card.name + "Text")->Get<Text>()->text = "<sprite=money>" + GMS::CurrencyFormat(Stake(level));
    card.Find(card.name + "Medals")->SetActive(GMS::doubleBronzeMedalActivated);
  }
  auto length = [this](int i, const char* metric, const char* mile) {
    distances[size_t(i)]->object().Get<Text>()->text = (GMS::kph ? metric : mile) + GMS::distanceText;
  };
  length(0, "402", "1/4");
  length(1, "804", "1/2");
  ShowChoices();
}

std::optional<MenuTemplatePanel::RaceMode> RacePanel::Mode() {
  return RaceMode{GMS::lastQuarterMileSelected, GMS::lastRaceByTimeSelected};
}

// ---------------------------------------------------------------- choices

void RacePanel::Bet(int level) {
  GameSounds::MenuButton();
  ChooseStake(level);
  ShowChoices();
}

void RacePanel::ChooseStake(int level) {
  // Level 1 meets a car at stage 0, level 2 one that is two stages below the highest, and level 3
  // one at the highest.
  const int stages[] = {0, GMS::maxCarStage - 2, GMS::maxCarStage};
  GMS::lastDifficultySelected = GMS::difficulty = level;
  GMS::moneyBet = Stake(level);
  GMS::computerStage = stages[level - 1];
  auto& cars = *InstantiateCars::inst;
  // Without a player's car there is nothing to rebuild, but the values set above still stand.
  if (cars.playerCar) {
    cars.ReInstantiateLastCar();
    cars.SelectComputerAndDifficulty();
  }
  Run(Rate());
}

engine::Sequence RacePanel::Rate() {
  co_await GMS::frameDelay;
  MainMenu::difficultyFinished = false;
}

void RacePanel::ChangedDistance(bool isQuarterMile) {
  GameSounds::EntrySound();
  GMS::lastQuarterMileSelected = isQuarterMile;
  ShowChoices();
}

void RacePanel::ChangedWinMode(bool winByTime) {
  GameSounds::MenuButton();
  GMS::lastRaceByTimeSelected = winByTime;
  ShowChoices();
}

void RacePanel::ShowChoices() {
  constexpr auto& colors = ColorsAndSprites::selectionColors;
  for (int i = 0; i < 3; ++i) {
    bool isChosen = i + 1 == GMS::lastDifficultySelected;
    auto& card = stakes[size_t(i)]->object();
    stakes[size_t(i)]->color = colors[isChosen];
    card.Find(card.name + "Levels")->Get<Image>()->color = colors[isChosen];
    card.Find(card.name + "Frame")->SetActive(isChosen);
  }
  auto show = [](const engine::WiredList<Image>& choices, bool isFirst) {
    // The first choice is lit when isFirst is true, the second when it is false.
    for (size_t i = 0; i < 2; ++i)
      choices[i]->color = choices[i]->object().Get<Text>()->color = colors[isFirst == (i == 0)];
  };
  show(distances, GMS::lastQuarterMileSelected);
  show(winModes, GMS::lastRaceByTimeSelected);
}

void RacePanel::CloseRace() {
  GameSounds::EntrySound();
  MainMenu::menuRace = false;
}

void RacePanel::GoRace() {
  // The loading test comes first, so a press while loading doesn't reach the tutorial.
  if (GMS::loading) return;
  if (!TutorialMainMenuPanel::Accept(TutorialMainMenuPanel::kGo)) return;
  GMS::hpBracketMin = 0;
  MenuTemplatePanel::GoRace();
}
}  // namespace game
