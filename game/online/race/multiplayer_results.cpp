#include "game/online/race/multiplayer_results.h"

#include <algorithm>
#include <utility>

#include "game/car/car_timer.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/gms_panel.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/race/race_finish.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/services/my_analytics_script.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(MultiplayerResults, ToggleDetails)

namespace {
int Rounded(float value) { return int(engine::RoundHalfEven(value)); }

// What the panel shows of one driver.
struct Driver {
  bool hasFinished, falseStart;
  float time, speed, reaction, early, to100, place;

  bool IsBelow100() const { return hasFinished && to100 == 0; }
};

// Both devices show what the owner of the car has told.
Driver Of(const CarControleMultiplayerScript& car) {
  auto told = car.state;
  told.Tame();
  return {car.carFinish,
          car.carFalseStart,
          car.isOwner ? CarTimer::playTime : car.carTimerMultiplayer,
          told.CarTrapSpeed,
          told.CarReactionTimer,
          told.CarFalseStartTimer,
          told.CarAccelerationTimer,
          car.progression};
}
Driver Own() { return Of(*MultiplayerCars::playerCarControleScript); }
Driver Other() { return Of(*MultiplayerCars::computerCarControleScript); }

std::string TimeText(const Driver& driver) {
  if (!driver.hasFinished) return Tr("DNFText");
  return GMS::Format(driver.time) + " @ " + std::to_string(Rounded(driver.speed * GMS::speedConversion));
}
}  // namespace

void MultiplayerResults::Created() {
  ResultsScreen::Created();
  inst = this;
}

void MultiplayerResults::StartFunction() {
  Open(RaceFinish::winner);
  if (Own().falseStart) {
    falseStartImage->object().SetActive(true);
    falseStartImage->SetKey("FalseStartComment");
    distanceModeImage->color = falseStartImage->color = ColorsAndSprites::resultsColors[kLost];
  }
  if (MultiplayerCars::computerCarControleScript) TimeAndBonus();
  if (GMSPanel::inst) GMSPanel::inst->RefreshGlobalRanking();
  SetWorldCanvasTime(true, MyCameraRigScript::IsRightSide());
}

// All of it is saved at once, so that leaving during the cutscene can't lose it.
void MultiplayerResults::Book(bool withPoints) {
  if (!MultiplayerCars::computerCarControleScript || std::exchange(isBooked, true)) return;
  RaceResults();
  if (withPoints) {
    CalculateMVPointGains();
    AddMVPoints();
  }
  GMS::SaveMvPoints();
  GMS::SaveProgress();
}

void MultiplayerResults::RaceResults() {
  if (GMS::lanMode)
    MyAnalyticsScript::MultiplayerPrivateRaces(++GMS::totalPrivateRacesOnline);
  else
    MyAnalyticsScript::MultiplayerRaces(++GMS::totalRacesOnline);
  bool won = RaceFinish::winner;
  GMS::CountRace(won);
  ++(won ? GMS::winsOnline : GMS::losesOnline);
  ++(RaceFinish::winnerByTime ? GMS::winByTimeOnline : GMS::losesByTimeOnline);
  ++(RaceFinish::winnerByDistance ? GMS::winByDistanceOnline : GMS::losesByDistanceOnline);
}

// Taking part earns points, and so does a lead in distance or in time. A lead counts more in the weaker car.
void MultiplayerResults::CalculateMVPointGains() {
  constexpr float kGap = 20, kLead = 10, kTime = 0.5f;  // potential, m, s
  auto own = Own(), other = Other();
  int most = GMS::multiplayerGainPoints;
  float gap = GMS::potential - float(MultiplayerCars::computerCarControleScript->state.Potential);
  float factor = std::clamp(1 - gap / kGap, 0.f, 2.f);
  auto gain = [&](float lead, float whole) {
    return std::clamp(Rounded(factor * GMS::Proportionalize(lead, 0, whole, 0, float(most))), 0, most);
  };
  bool isWalkover = RaceFinish::winnerByTime && !other.hasFinished;
  // Who jumps the lights has lost by distance, however far he led.
  mvPointsGain = own.hasFinished && !own.falseStart ? gain(own.place - other.place, kLead) : 0;
  mvPointsGain2 = isWalkover ? gain(kTime, kTime) : own.hasFinished ? gain(other.time - own.time, kTime) : 0;
  mvPointsCombined = mvPointsGain + mvPointsGain2;
  multplayerGainsPointsCombinedWithBonus = Rounded(GMS::mvPointsGainBonus * float(most));
  totalMVPointGain = mvPointsCombined + multplayerGainsPointsCombinedWithBonus;
}

void MultiplayerResults::AddMVPoints() {
  auto color = GMS::ColorToHexForRichText(ColorsAndSprites::mvPointColor);
  if (GMS::lanMode || !GMS::rankedMatch) {
    mvPointGainText->text = color + "<sprite=points> --";
    return;
  }
  mvPointGainText->text =
      color + (totalMVPointGain < 1 ? "" : "+") + "<sprite=points>" + std::to_string(totalMVPointGain);
  int lastRank = GMS::mvPoints / 1000;
  GMS::mvPoints = std::max(GMS::mvPoints + totalMVPointGain, 0);
  if (int rank = GMS::mvPoints / 1000; GMSPanel::inst && rank != lastRank)
    GMSPanel::inst->RankedEffect(rank > lastRank);
}

void MultiplayerResults::Refreshed() {
  if (isActive && MultiplayerCars::computerCarControleScript) TimeAndBonus();
}

void MultiplayerResults::TimeAndBonus() {
  auto own = Own(), other = Other();
  auto dnf = Tr("DNFText");
  auto compare = [&](const char* row, const std::string& first, const std::string& second, bool isBetter) {
    if (!own.hasFinished || !other.hasFinished) isBetter = own.hasFinished;
    TextColor(row, first, second, isBetter);
  };
  auto reaction = [&](const Driver& driver) {
    return !driver.hasFinished ? dnf
           : driver.falseStart ? "-" + GMS::Format(driver.early)
                               : GMS::Format(driver.reaction);
  };
  auto to100 = [&](const Driver& driver) {
    return driver.IsBelow100() ? "--" : driver.hasFinished ? GMS::Format(driver.to100) : dnf;
  };
  auto gap = [&](const Driver& driver, const Driver& from) {
    float unit = GMS::distance4Conversion;
    return GMS::SignedText(driver.place * unit, from.place * unit, 2) + " " + GMS::distance4Text;
  };
  Row("Name", GMS::PlayerNameShown(), GMS::computerName, own.falseStart ? kLost : kWon, kBetter);
  compare("Time", TimeText(own), TimeText(other), own.time <= other.time);
  compare("TimeTo100", to100(own), to100(other),
          other.IsBelow100() || (!own.IsBelow100() && own.to100 <= other.to100));
  compare("Reaction", reaction(own), reaction(other),
          own.falseStart != other.falseStart ? other.falseStart
          : own.falseStart                   ? own.early <= other.early
                                             : own.reaction <= other.reaction);
  bool isAhead = own.place > other.place;
  Row("Distance", gap(own, other), gap(other, own),
      own.falseStart ? kLost
      : isAhead      ? kBetter
                     : kWorse,
      other.falseStart ? kLost
      : isAhead        ? kWorse
                       : kBetter);
  timeTo100Text->text = To100Title();
}

void MultiplayerResults::SetWorldCanvasTime(bool playForComputer, bool isRightSide) {
  if (!MultiplayerCars::playerCarControleScript || !MultiplayerCars::computerCarControleScript) return Skip();
  Caption(playForComputer, isRightSide, TimeText(playForComputer ? Other() : Own()));
}

void MultiplayerResults::ReportScores() {
  MV2AchievementsAndLeaderboards::SubmitScoreInRace();
  MV2AchievementsAndLeaderboards::CheckForAchievementsInRace();
}

}  // namespace game
