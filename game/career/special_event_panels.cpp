// The events of the special zone. Their strip, distance and win mode are drawn at random.
#include "game/career/special_event_panels.h"

#include <algorithm>

#include "game/car/car_set_up.h"
#include "game/career/requirement_script.h"
#include "game/constants.h"
#include "game/race/instantiate_cars.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(DailyChallengePanel, GoRace, Close)
BEHAVIOUR(WeekEndChallengePanel, GoRace, Close)
BEHAVIOUR(CarAttackPanel, GoRace, Close)

namespace {
int Tier() { return std::clamp(GMS::stage, 1, GMS::maxStage); }

bool CanHave(int car) {
  return car <= kCarsPerTier * Tier() && (GMS::carBought[car] || RequirementScript::cars.IsOpen(car));
}
}  // namespace

// ---------------------------------------------------------------- daily

MenuTemplatePanel::Requirement DailyChallengePanel::Required() {
  return {true, "DriveInText", CarSetUp::CarName(GMS::dailyRandomCarSelected)};
}

void DailyChallengePanel::Progress() {
  GMS::raceForMedal = true;
  dayNumberText->text = GMS::day ? "<sprite=calendar>" + std::to_string(GMS::day) : "";
  GMS::dailyBet = int(GMS::BaseUpgradeCost(Tier(), 5000));
  prizeText->text = "<sprite=money>" + GMS::CurrencyFormat(GMS::dailyBet) + "  " + randomReward.NamedText();
}

// ---------------------------------------------------------------- week-end

MenuTemplatePanel::Requirement WeekEndChallengePanel::Required() {
  return {true, "DriveInText", CarSetUp::CarName(GMS::weekEndRandomCarSelected)};
}

void WeekEndChallengePanel::Draw() { randomReward = Reward::Draw(Reward::kMechanicTune, Reward::kGold); }

void WeekEndChallengePanel::Start() { GMS::isWeekEnd ? EnterRace() : Close(); }

// ---------------------------------------------------------------- car attack

void CarAttackPanel::CarAttackRewards() {
  int& car = GMS::carAttackRandomCarSelected;
  if (GMS::carChallengeDone || (!InstantiateCars::resetCarAttackComputer && CanHave(car))) return;
  InstantiateCars::resetCarAttackComputer = false;
  do
    car = GMS::RandomRangeExtended(1, kCarsPerTier * Tier() + 1,
                                   InstantiateCars::carAttackLastComputerSelected, GMS::carsRandomExtend);
  while (!CanHave(car));
  randomReward = Reward::Draw(Reward::kMechanicTune, Reward::kShiftTime);
  if (auto cars = InstantiateCars::inst) cars->SelectComputerAndDifficulty();
}

MenuTemplatePanel::Requirement CarAttackPanel::Required() {
  return {GMS::carSelected == GMS::carAttackRandomCarSelected, "RequiredCar",
          CarSetUp::CarName(GMS::carAttackRandomCarSelected)};
}

void CarAttackPanel::Progress() {
  GMS::raceForMedal = false;
  CarAttackRewards();
  prizeText->text = randomReward.NamedText();
}
}  // namespace game
