#include "game/tutorial/tutorial_race_panel.h"

#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "game/car/car_controle_script.h"
#include "game/car/car_nitro.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/race/race.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(TutorialRacePanel, AcceptButton, PlaySound)

namespace {
using RaceLesson = TutorialRacePanel;
constexpr TutorialPanel::Hint kShiftHint{"TutorialRaceHint2Text",
                                         "GearUpPanel",
                                         RaceLesson::kDownRight,
                                         RaceLesson::kAlone,
                                         nullptr,
                                         {"RevCounter", "ShiftIndicatorBckg"},
                                         "GearUpKey"};
constexpr TutorialPanel::Hint kRaceSteps[] = {
    {"TutorialRaceHint0Text",
     "AcceleratorPedalButton",
     RaceLesson::kDownLeft,
     RaceLesson::kAmongOthers,
     nullptr,
     {},
     "PedalKey"},
    {"TutorialRaceHint1Text",
     "GearUpPanel",
     RaceLesson::kDownRight,
     RaceLesson::kAlone,
     nullptr,
     {"ChristmasTreePanel"},
     "GearUpKey"},
    kShiftHint,
    {"TutorialRaceHint3Text",
     "NitroClusterPanel",
     RaceLesson::kRight,
     RaceLesson::kAlone,
     nullptr,
     {},
     "NitroKey"},
    kShiftHint,
    kShiftHint,
    {"TutorialRaceHint6Text", "NextMainSelectionPanel", RaceLesson::kRight, RaceLesson::kAmongOthers}};
constexpr TutorialPanel::Hint kMoreHints[] = {
    {"TutorialRaceHint4Text", "RaceFuelBoostPanel", RaceLesson::kDownRight, RaceLesson::kClosable},
    {"TutorialRaceHint5Text", "CameraButton", RaceLesson::kUpRight, RaceLesson::kClosable},
    {"TutorialRaceHint7Text", "TutorialTargetDetails", RaceLesson::kOuter, RaceLesson::kClosable,
     "ResultsMainPanel"}};
bool* const kSeen[] = {&Race::boostFirstTime, &Race::cameraFirstTime, &Race::detailsFirstTime};

// The moment for the hint of that step has come.
bool IsDue(int step, const Drivetrain& car) {
  // The cue comes 50 rpm before the blue window, in which a shift is perfect.
  bool isCueOn = car.gearUp && car.shiftUp && car.rpm > car.rpmBestShiftPoint - float(GMS::perfectShiftRange);
  switch (step) {
    case RaceLesson::kLaunch:
      return true;
    case RaceLesson::kFirstShift:
      return isCueOn && car.gear == 2;
    case RaceLesson::kNitro:
      return car.gearUp && car.gear == 3;
    case RaceLesson::kSecondShift:
      return isCueOn && car.gear == 3;
    case RaceLesson::kThirdShift:
      return isCueOn && car.gear == 4;
    case RaceLesson::kNext:
      return Race::resultsPanelOn && GMS::canCheckForResult;
    default:
      return false;
  }
}
}  // namespace

void TutorialRacePanel::Started() {
  GMS::aTutorialIsOn = number < kMore;
  if (number == kMore) ShowMore(kBoost);
}

void TutorialRacePanel::Frame() {
  if (number < kMore && GMS::pause) AnimatedPositionZ();
  if (GMS::touchZone || Race::resultsPanelOn) scrollHint->SetActive(false);
  if (!CarControleScript::carScript || !CameraRace::isAnimationFinish) return;
  if (number < kMore) return Lead();
  if (!Race::resultsPanelOn) return ShowCamera();
  if (hint == &kMoreHints[kCamera]) AcceptButton();
  bool hasPopup = GMS::openLevelUp || GMS::openRedeemMedal || GMS::openEventCompleted ||
                  GMS::openTournamentResults || GMS::openMVResults;
  if (GMS::canCheckForResult && !hasPopup) ShowMore(kDetails);
}

// The race stands still until the player has followed a hint.
void TutorialRacePanel::Lead() {
  auto& car = *CarControleScript::carScript;
  if (Race::resultsPanelOn) number = kNext;
  if (number == kRevs) {
    if (Race::christmasEnded && !car.carStart) {
      CloseHint();
      number = kLaunch;
    } else {
      constexpr float kWindow = 750;
      bool isInWindow = std::abs(car.rpm - car.maxTorqueRpm) <= kWindow;
      if (isInWindow && hint) CloseHint();
      if (!isInWindow && !hint) ShowCurrentHint(kRaceSteps[kRevs]);
      return;
    }
  }
  if (number == kNitro && CarNitro::nitroOn) number = kSecondShift;  // The player has found it already.
  if (hint || !IsDue(number, car)) return;
  ShowCurrentHint(kRaceSteps[number]);
  if (number == kNext) return;
  GMS::pause = true;
  engine::Clock::timeScale = 0;
}

// While the race stands still, the hint box swings towards the player and back.
void TutorialRacePanel::AnimatedPositionZ() {
  constexpr float kNearest = -20, kEyeDistance = 600;
  if (depth > 0) back = true;
  if (depth < kNearest) back = false;
  depth += back ? -1.f : 1.f;
  hintPanel->localScale = engine::Vec3(kEyeDistance / (kEyeDistance + depth));
}

// The camera's hint appears where the banners of the start have been.
void TutorialRacePanel::ShowCamera() {
  if (hasShown[kCamera] || Race::cameraFirstTime || Race::finish) return;
  for (auto* banner : {"Ready", "Go", "FalseStart"})
    if (engine::Object::FindByName(banner)) return;
  ShowMore(kCamera);
}

void TutorialRacePanel::ShowMore(More more) {
  if (*kSeen[more] || std::exchange(hasShown[more], true)) return;
  ShowCurrentHint(kMoreHints[more]);
}

void TutorialRacePanel::AcceptButton() {
  CloseHint();
  hintPanel->localScale = engine::Vec3(1);
  GMS::pause = false;
  engine::Clock::timeScale = 1;
  if (number == kRevs) return;
  if (number < kMore) ++number;
  if (number < kMore) return;
  for (int more : {kBoost, kCamera, kDetails}) *kSeen[more] |= hasShown[more];
  obligatedPartDone = true;
  GMS::aTutorialIsOn = false;
  tutorialIsOn = !(Race::boostFirstTime && Race::cameraFirstTime && Race::detailsFirstTime);
  GMS::SaveRaceTutorial();
}

void TutorialRacePanel::KeepAsDone() {
  int step = std::exchange(number, int(kMore));
  obligatedPartDone = true;
  GMS::SaveRaceTutorial();
  number = step;
  obligatedPartDone = false;
}

void TutorialRacePanel::EnableScrollFinger() {
  if (CameraRace::lastCameraView != CameraRace::kOrbit) scrollHint->SetActive(true);
}

}  // namespace game
