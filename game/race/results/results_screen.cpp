#include "game/race/results/results_screen.h"

#include <algorithm>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/templates.h"
#include "game/car/car_timer.h"
#include "game/car/cars_in_play.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_mask.h"
#include "game/presentation/cameras/my_camera_rig_script.h"
#include "game/presentation/game_sounds.h"
#include "game/race/hud/canvas_world_time.h"
#include "game/race/race.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_tab_menu.h"
#include "game/records/car_upgrades.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "game/tutorial/tutorial_race_panel.h"
#include "game/tutorial/tutorials.h"

namespace game {

namespace {
constexpr engine::Vec3 kLeftPlace{-632, 0, 0};

// Seen from the front, a car from the right lane stands on the left.
engine::Vec3 WaitingPlace() {
  return MyCameraRigScript::IsRightSide() ? GMS::rightPanelPosition : GMS::leftPanelPosition;
}
}  // namespace

void ResultsScreen::Created() {
  inCharge = this;
  resultIsOn = skip = false;
  mainPanel->anchoredPosition = engine::Vec2(GMS::topPanelPosition);
}

void ResultsScreen::Destroyed() { resultIsOn = skip = false; }

void ResultsScreen::Open(bool won) {
  if (CameraMask::inst) CameraMask::inst->StopMask();
  playerWinText->SetKey(won ? "WinnerComment" : "LoserComment");
  banderolImage->color = ColorsAndSprites::resultsColors[won ? 3 : 2];
  recordTitle->object().SetActive(GMS::newPersonalBest || GMS::newCarBest);
  recordTitle->SetKey(GMS::newPersonalBest ? "PersonalBestComment" : "CarBestComment");
  mainPanel->anchoredPosition = engine::Vec2(WaitingPlace());
  ResultsTabMenu::inst->RefreshRetryTab();
  ResultsTabMenu::inst->RefreshWatchAdTab();
  ++GMS::todayRaces;
  isActive = resultIsOn = true;
  isToCelebrate = won;
  Run(WaitForResults());
}

engine::Sequence ResultsScreen::WaitForResults() {
  co_await GMS::halfSecondDelay;
  Race::resultsPanelOn = true;
  co_await engine::Until([] { return GMS::canCheckForResult; });
  ReportScores();
  co_await engine::Until([] { return skip || MyCameraRigScript::inst->finishPlayingResultAnimation; });
  skip = true;
  AnimationSkip();
}

// The player's car remains alone beside the panel.
void ResultsScreen::AnimationSkip() {
  auto& rig = *MyCameraRigScript::inst;
  if (!rig.finishPlayingResultAnimation) CanvasWorldTime::StopAll();  // A tap cuts to the next view.
  rig.TurnOffResultsPlayableDirector();
  rig.TurnOnResultCamera();
  engine::Log::Info("Play effect");
}

// Nobody should see the opponent disappear, so the panel covers his place first. Shrinking there, he draws
// his shadow in, too.
void ResultsScreen::RemoveComputerFromView(engine::Vec2 panelRest) {
  constexpr float kCovers = 1, kSmall = 0.02f, kShrinking = 4;
  auto opponent = GMS::race ? OpponentCar() : nullptr;
  if (!opponent) return;
  float size = opponent->localScale.x;
  bool isCovered = IsShown() && glm::distance(mainPanel->anchoredPosition, panelRest) < kCovers;
  if (!isCovered && size == 1) return;
  size = engine::MoveTowards(size, kSmall, kShrinking * engine::Clock::deltaTime);
  opponent->localScale = engine::Vec3(size);
  if (size > kSmall) return;
  auto place = opponent->Position();
  opponent->SetPosition({place.x, -1000, place.z});
}

void ResultsScreen::Celebrate() {
  if (std::exchange(isToCelebrate, false)) engine::Templates::Create("Particles/Confetti", PlayerCar().Get());
}

// The columns are in the order of the cars: seen from the front, the right lane is on the left.
void ResultsScreen::Row(const std::string& name, const std::string& player, const std::string& opponent,
                        int playerColor, int opponentColor) {
  bool isFirst = MyCameraRigScript::IsRightSide();
  auto show = [&](const char* column, const std::string& words, int color) {
    auto text = engine::FindNear(object(), column + name)->Get<engine::Text>();
    text->text = words;
    text->color = ColorsAndSprites::resultsColors[color];
    if (name == "Name") text->icon = color == kLost ? "warning" : "";  // He has made a false start.
  };
  show(isFirst ? "player" : "computer", player, playerColor);
  show(isFirst ? "computer" : "player", opponent, opponentColor);
}

// Fills a row and highlights the better of its two values.
void ResultsScreen::TextColor(const std::string& name, const std::string& player, const std::string& opponent,
                              bool isBetter) {
  Row(name, player, opponent, isBetter ? kBetter : kWorse, isBetter ? kWorse : kBetter);
}

std::string ResultsScreen::To100Title() { return (GMS::kph ? "0 - 100 " : "0 - 62 ") + GMS::speedText; }

// The caption stands beside the front wheel that the camera sees.
void ResultsScreen::Caption(bool ofOpponent, bool isRightSide, const std::string& time) {
  bool right = ofOpponent == isRightSide;
  CanvasWorldTime::ResetTextAndAnimation();
  CanvasWorldTime::goingRight = right;
  CanvasWorldTime::startTransform = (ofOpponent ? OpponentCar() : PlayerCar())
                                        ->Find("CarBodyWithWheels/WheelColliders/" +
                                               std::string(right ? "WheelFR_collider" : "WheelFL_collider"));
  CanvasWorldTime::winLoseString =
      Tr(RaceFinish::winner != ofOpponent ? "WinnerCommentSmallerText" : "LoserCommentSmallerText");
  CanvasWorldTime::timeString = time;
}

bool ResultsScreen::IsShown() {
  return skip && GMS::canCheckForResult && !GMS::cameraCheck && !GMS::openRefill && !inCharge->popupFollows;
}

void ResultsScreen::Frame() {
  if (!isActive) return;
  auto rest = MyCameraRigScript::IsRightSide() ? GMS::zeroPosition : kLeftPlace;
  GMS::TranslatePanel(mainPanel, WaitingPlace(), rest, IsShown(), false, GMS::upDownPanelSpeed);
  RemoveComputerFromView(engine::Vec2(rest));
  if (skip) {
    constexpr float kSpeed = 3.6f;
    shownFor = IsShown() ? shownFor + engine::Clock::deltaTime : 0;
    float& alpha = mainPanel->object().Get<engine::CanvasGroup>()->alpha;
    alpha = std::clamp(GMS::scaleCurve.Evaluate(std::min(shownFor * kSpeed, 1.f)), alpha, 1.f);
  }
  if (GMS::openLevelUp && skip && isPaid && !std::exchange(levelUpShown, true))
    GMS::openLevelUp = InstantiatePanel::levelUpPanel.Show();
}

// The popup of a lost tournament or championship comes before the payout, which it may still raise.
engine::Sequence ResultsScreen::WaitForCheckLevelUp(Popup* next) {
  popupFollows = true;
  co_await engine::Until([] { return skip; });
  if (!GMS::openTournamentResults && !GMS::openMVResults)
    co_await engine::Until([] { return !GMS::openLevelUp && inCharge->isPaid; });
  engine::Log::Info("openLevelUp = " + std::to_string(GMS::openLevelUp) + "   and giveMoneyAndXpOnlyOnce " +
                    std::to_string(inCharge->isPaid));
  if (!next->Show()) GMS::openEventCompleted = GMS::openTournamentResults = GMS::openMVResults = false;
  popupFollows = false;
}

void ResultsScreen::ToggleDetails() {
  GameSounds::MenuButton();
  showMoreDetails = !showMoreDetails;
  GMS::cameraCheck = showMoreDetails;
  if (!showMoreDetails) return InstantiatePanel::DisableResultsDetailPanel();
  InstantiatePanel::InstantiateResultsDetailPanel();
  if (GMS::isMultiPlayer) return;
  Tutorials::Found(Race::detailsFirstTime);
  TutorialRacePanel::Done(TutorialRacePanel::kMore);
}

void ResultsScreen::Back() {
  if (!isActive) return;
  if (IsSeen())
    ResultsTabMenu::inst->ResultsNext();
  else if (GMS::canCheckForResult)
    Skip();
}

}  // namespace game
