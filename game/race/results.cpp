#include "game/race/results.h"

#include <cmath>

#include "game/car/car_controle_script.h"
#include "game/car/car_timer.h"
#include "game/career/main_menu.h"
#include "game/hub/colors_and_sprites.h"
#include "game/opponent/computer_controle_script.h"
#include "game/opponent/computer_timer.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/game_sounds.h"
#include "game/race/canvas_world_time.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"
#include "game/state/loading_panel.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(Results, Skip, Next, Retry)

namespace {
constexpr engine::Vec3 kLeftPlace{-632, 0, 0};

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

void Results::Created() {
  inst = this;
  skip = false;
}

void Results::StartFunction() {
  isActive = true;
  StopOpponent();
  Fill();
  SetWorldCanvasTime(true, MyCameraRigScript::IsRightSide());
}

// Who is still under way arrives as fast as it drives.
void Results::StopOpponent() {
  auto& car = *ComputerControleScript::computerScript;
  if (car.carFinish) return;
  float way = GMS::distance - car.object().Position().z;
  ComputerTimer::playTime += way / std::max(car.carSpeed * 0.277778f, 1.f);
  if (ComputerTimer::speedFinish == 0) ComputerTimer::speedFinish = car.estimatedTrapSpeed;
  car.carFinish = true;
}

void Results::Fill() {
  playerWinText->SetKey(RaceFinish::winner ? "WinnerComment" : "LoserComment");
  banderolImage->color = ColorsAndSprites::resultsColors[RaceFinish::winner ? 3 : 2];
  recordTitle->object().SetActive(GMS::newPersonalBest || GMS::newCarBest);
  recordTitle->SetKey(GMS::newPersonalBest ? "PersonalBestComment" : "CarBestComment");
  bool mayRetry = !MainMenu::menuDaily && !MainMenu::menuTournament && !MainMenu::menuMV &&
                  !MainMenu::menuCarAttack && !MainMenu::menuChallenger;
  retryButton->SetActive(mayRetry && !RaceFinish::winner);

  Row("Names", GMS::playerName, GMS::computerName, true);
  Row("Time", TimeText(false), TimeText(true), CarTimer::playTime <= ComputerTimer::playTime);
  bool early = Race::falseStartOn;
  Row("Reaction",
      early ? "-" + GMS::Format(CarTimerReaction::falseStartplayTime)
            : GMS::Format(CarTimerReaction::playTime1),
      GMS::Format(ComputerTimerReaction::playTime1),
      !early && CarTimerReaction::playTime1 <= ComputerTimerReaction::playTime1);
  Row("Distance", GapText(false), GapText(true),
      CarControleScript::progression >= ComputerControleScript::progression);
}

// The better value is white, the other one grey.
void Results::Row(const std::string& name, const std::string& player, const std::string& computer,
                  bool isBetter) {
  auto show = [&](const char* column, const std::string& words, bool isGood) {
    auto text = engine::FindNear(object(), column + name)->Get<engine::Text>();
    text->text = words;
    text->color = ColorsAndSprites::resultsColors[isGood];
  };
  show("player", player, isBetter);
  show("computer", computer, !isBetter);
}

// Beside the front wheel that the camera sees.
void Results::SetWorldCanvasTime(bool playForComputer, bool isRightSide) {
  auto& cars = *InstantiateCars::inst;
  bool right = playForComputer == isRightSide;
  CanvasWorldTime::ResetTextAndAnimation();
  CanvasWorldTime::goingRight = right;
  CanvasWorldTime::startTransform = (playForComputer ? cars.computerCar : cars.playerCar)
                                        ->Find("CarBodyWithWheels/WheelColliders/" +
                                               std::string(right ? "WheelFR_collider" : "WheelFL_collider"));
  CanvasWorldTime::winLoseString = Localizatron::Translate(
      RaceFinish::winner != playForComputer ? "WinnerCommentSmallerText" : "LoserCommentSmallerText");
  bool isDisqualified = !GMS::raceByTime && !playForComputer && Race::falseStartOn;
  CanvasWorldTime::timeString = isDisqualified    ? Localizatron::Translate("DisqualifiedComment")
                                : GMS::raceByTime ? TimeText(playForComputer)
                                                  : GapText(playForComputer);
}

void Results::Frame() {
  if (isActive && !skip && MyCameraRigScript::inst->finishPlayingResultAnimation) skip = true;
  GMS::SetActiveSafe(skipButton, isActive && GMS::canCheckForResult && !skip);
  bool isShown = skip && GMS::canCheckForResult && !GMS::cameraCheck;
  if (isShown) Race::resultsPanelOn = true;
  // Seen from the front, a car from the right lane stands on the left.
  bool isRight = InstantiateCars::inst && InstantiateCars::inst->lane == 1;
  GMS::TranslatePanel(mainPanel, isRight ? GMS::rightPanelPosition : GMS::leftPanelPosition,
                      isRight ? GMS::zeroPosition : kLeftPlace, isShown, false, GMS::upDownPanelSpeed);
  GMS::TranslatePanel(tabMenu, GMS::bottomPanelPosition, GMS::zeroPosition, isShown, true,
                      GMS::upDownPanelSpeed);
}

void Results::Skip() {
  if (skip || !isActive || !GMS::canCheckForResult) return;
  skip = true;
  MyCameraRigScript::inst->TurnOffResultsPlayableDirector();
  MyCameraRigScript::inst->TurnOnResultCamera();
}

void Results::Back() { skip ? Next() : Skip(); }

void Results::Next() {
  if (GMS::loading) return;
  GameSounds::inst->MenuButton();
  GMS::retryRace = false;
  Race::Leave();
}

void Results::Retry() {
  if (GMS::loading) return;
  GameSounds::inst->MenuButton();
  GMS::retryRace = true;
  LoadingPanel::inst->StartLoadingRace();
}

}  // namespace game
