#include "game/race/results/results.h"

#include <algorithm>
#include <cmath>

#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/hud/canvas_world_time.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/event_result.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_race_panel.h"

namespace game {
BEHAVIOUR(Results, ToggleDetails)

namespace {
bool IsDisqualified() { return Race::falseStartOn && !GMS::raceByTime; }

std::string TimeText(bool isComputer) {
  float time = isComputer ? ComputerTimer::playTime : CarTimer::playTime;
  float speed = isComputer ? ComputerTimer::speedFinish : CarTimer::speedFinish;
  return GMS::Format(time) + " @ " + std::to_string(int(engine::RoundHalfEven(speed * GMS::speedConversion)));
}

// Ahead or behind, in the player's units.
std::string GapText(bool isComputer) {
  float player = CarControleScript::progression * GMS::distance4Conversion,
        computer = ComputerControleScript::progression * GMS::distance4Conversion;
  return (isComputer ? GMS::SignedText(computer, player, 2) : GMS::SignedText(player, computer, 2)) + " " +
         GMS::distance4Text;
}
}  // namespace

// ---------------------------------------------------------------- the race is decided

void Results::Created() {
  ResultsScreen::Created();
  inst = this;
  ForgetCompleted();
}

void Results::Destroyed() {
  ResultsScreen::Destroyed();
  owed.Pay();
  ForgetCompleted();
}

void Results::ForgetCompleted() {
  dailyCompleted = carAttackCompleted = weekEndCompleted = ghostAttackCompleted = cosmeticAttackCompleted =
      tuneAttackCompleted = mvWon = false;
}

void Results::Book() {
  isPaid = false;
  TimeAndBonus();  // before the booking, which may end the event
  auto event = EventResult::Book(RaceFinish::winner);
  moneyGain = event.money;
  xpGain = event.xp;
  if (MainMenu::menuRace) RacePerks();
  Owe();
  if (TutorialRacePanel::IsObligatory()) TutorialRacePanel::KeepAsDone();
  if (event.popup) Run(WaitForCheckLevelUp(event.popup));
}

void Results::StartFunction() {
  Open(RaceFinish::winner);
  ShowDrivers();
  SetWorldCanvasTime(true, MyCameraRigScript::IsRightSide());
  skip = GMS::aTutorialIsOn;
}

// Estimates the times of an opponent who hasn't finished, from his current speed.
void Results::StopOpponent() {
  auto& car = *ComputerControleScript::computerScript;
  if (car.carFinish) return;
  ComputerTimer::inst->StopTimer();
  float way = GMS::distance - car.object().Position().z;
  ComputerTimer::playTime += way / std::max(car.carSpeed * kMetersPerSecond, 1.f);
  if (ComputerTimer::speedFinish == 0) ComputerTimer::speedFinish = car.estimatedTrapSpeed;
  if (!car.capture0To100) {
    auto& timer = *ComputerTimerTo100::inst;
    float missing = (100 - car.carSpeed) * kMetersPerSecond, soFar = timer.GetLastTime();
    timer.StopTimer();
    ComputerTimerTo100::playTime = soFar + missing / std::max(car.lastCarAcceleration, 1.f);
    car.capture0To100 = true;
  }
  car.carFinish = true;
}

// Perks last for some races, won or lost.
void Results::RacePerks() {
  doubleXpGain = GMS::doubleXpActivated ? 2 : 1;
  doubleBonusGain = GMS::doubleBonusActivated ? 2 : 1;
  if (GMS::doubleBronzeMedalActivated && RaceFinish::winner) GMS::Earn(GMS::bronzeMedal, 1, "Perk");
  for (int* left : {&GMS::sessionForBonus, &GMS::sessionForMedal, &GMS::sessionForXp})
    *left = std::clamp(*left - 1, 0, GMS::bonusSessionDuration);
}

void Results::TimeAndBonus() {
  bonus = RaceBonus::Of(RaceDrive::Last());
  if (GMS::IsCarLent()) return;
  bonusXpMultiplicator = 1 + float(GMS::totalXpBonus) * 0.01f;
  bonusCurrencyMultiplicator = 1 + float(GMS::totalMoneyBonus) * 0.01f;
}

// ---------------------------------------------------------------- pay

int Results::BonusTotal() const { return int(bonusCurrencyMultiplicator * (doubleBonusGain * bonus.Sum())); }
int Results::MoneyTotal() const { return int(bonusCurrencyMultiplicator * float(moneyGain)); }
float Results::XpTotal() const { return xpGain * doubleXpGain * bonusXpMultiplicator; }

std::string Results::EarnedText(int money) {
  return GMS::ColorToHexForRichText(ColorsAndSprites::rewardFontColor[0]) + "<sprite=money>" +
         GMS::CurrencyFormat(money);
}

std::string Results::XpText() const {
  return GMS::ColorToHexForRichText(ColorsAndSprites::xpColor) +
         std::to_string(int(engine::RoundHalfEven(XpTotal()))) + " xp";
}

void Results::Frame() {
  // A lost tournament or championship may still pay what it has brought so far.
  if (skip && !GMS::openTournamentResults && !GMS::openMVResults) Pay();
  ResultsScreen::Frame();
}

void Results::Owe() {
  owed.Cancel();
  if (!isPaid) {
    owed.Add(GMS::money, BonusTotal() + MoneyTotal());
    owed.Add(GMS::xp, XpTotal());
  }
  GMS::SaveProgress();
}

void Results::Pay() {
  if (!isActive || isPaid) return;
  isPaid = true;
  owed.Cancel();
  GMS::xp += XpTotal();
  GMS::Earn(GMS::money, BonusTotal() + MoneyTotal(), "Race");
  totalEarnNumberText->text = EarnedText(BonusTotal() + MoneyTotal());
  playerXpGain->text = XpText();
  if (GMS::xp >= GMS::xpForNextLvl) GMS::LevelUp();
  if (auto bar = GMSPanel::inst) bar->RefreshPlayer();
  GMS::SaveProgress();
}

// ---------------------------------------------------------------- what is shown

void Results::Refreshed() {
  if (isActive) ShowDrivers();  // The player can rename himself in the top bar.
}

void Results::ShowDrivers() {
  Row("Name", GMS::PlayerNameShown(), GMS::computerName, IsDisqualified() ? kLost : kWon, kBetter);
  TextColor("Time", TimeText(false), TimeText(true), CarTimer::playTime <= ComputerTimer::playTime);
  bool wasAt100 = CarControleScript::carScript->capture0To100;
  TextColor("TimeTo100", wasAt100 ? GMS::Format(CarTimerTo100::playTime) : "--",
            GMS::Format(ComputerTimerTo100::playTime),
            wasAt100 && CarTimerTo100::playTime <= ComputerTimerTo100::playTime);
  bool early = Race::falseStartOn;
  TextColor("Reaction",
            early ? "-" + GMS::Format(CarTimerReaction::falseStartplayTime)
                  : GMS::Format(CarTimerReaction::playTime1),
            GMS::Format(ComputerTimerReaction::playTime1),
            !early && CarTimerReaction::playTime1 <= ComputerTimerReaction::playTime1);
  bool isAhead = CarControleScript::progression > ComputerControleScript::progression;
  Row("Distance", GapText(false), GapText(true),
      early     ? kLost
      : isAhead ? kBetter
                : kWorse,
      isAhead ? kWorse : kBetter);

  timeTo100Text->text = To100Title();
  (GMS::raceByTime ? elapseTimeTitle : distanceTitle)->icon = GMS::raceByTime ? "timer" : "distance";
  falseStartImage->object().SetActive(IsDisqualified());
  if (IsDisqualified())
    distanceTitle->color = falseStartImage->color = ColorsAndSprites::resultsColors[kLost];
}

void Results::SetWorldCanvasTime(bool playForComputer, bool isRightSide) {
  Caption(playForComputer, isRightSide,
          IsDisqualified() && !playForComputer ? Tr("DisqualifiedComment")
          : GMS::raceByTime                    ? TimeText(playForComputer)
                                               : GapText(playForComputer));
  if (IsDisqualified() && playForComputer) CanvasWorldTime::noteString = Tr("ByDisqualification");
}

void Results::ReportScores() {
  if (!TutorialRacePanel::obligatedPartDone) return;
  MV2AchievementsAndLeaderboards::SubmitScoreInRace();
  MV2AchievementsAndLeaderboards::CheckForAchievementsInRace();
}

}  // namespace game
