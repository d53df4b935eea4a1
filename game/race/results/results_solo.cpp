#include "game/race/results/results_solo.h"

#include "engine/core/log.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/race/hud/canvas_world_time.h"
#include "game/race/instantiate_cars.h"
#include "game/race/race_solo.h"
#include "game/race/results/event_result.h"
#include "game/race/solo_challenge.h"
#include "game/services/mv2_achievements_and_leaderboards.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"

namespace game {
BEHAVIOUR(ResultsSolo)

void ResultsSolo::Created() {
  ResultsScreen::Created();
  inst = this;
  ForgetCompleted();
}

void ResultsSolo::Destroyed() {
  ResultsScreen::Destroyed();
  ForgetCompleted();
}

void ResultsSolo::ForgetCompleted() {
  timeAttackCompleted = timeAttackMileCompleted = accelerationAttackCompleted = speedAttackCompleted = false;
}

void ResultsSolo::StartFunction() {
  Open(RaceSolo::challengeCompleted);
  recordTitle->SetKey("NewRecord");
  DisplayTime();
  SetWorldCanvasTime();
}

void ResultsSolo::Book() {
  if (auto popup = EventResult::Book(RaceSolo::challengeCompleted).popup) Run(WaitForCheckLevelUp(popup));
  GMS::SaveProgress();
}

void ResultsSolo::Refreshed() {
  if (isActive) DisplayTime();
}

void ResultsSolo::DisplayTime() {
  auto& challenge = *RaceSolo::inst->challenge;
  bool isSpeed = challenge.measure == SoloChallenge::kSpeed;
  float result = isSpeed ? RaceSolo::inst->trapSpeed : RaceSolo::inst->playTime;
  categoryText->text = challenge.Title();
  playerName->text = GMS::PlayerNameShown();
  playerTime->text = challenge.Text(result);
  computerTime->text = challenge.Text(challenge.target);
  difTitle->text = Tr("Difference") + " (" + (isSpeed ? GMS::speedText : "s") + ")";
  if (!isSpeed)
    difText->text = GMS::SignedText(result, challenge.target, 3);
  else
    difText->text =
        RaceSolo::challengeCompleted
            ? ""
            : GMS::SignedText(result * GMS::speedConversion, challenge.target * GMS::speedConversion, 2);
  difTitle->object().SetActive(!difText->text.empty());
  playerTime->color = difText->color = ColorsAndSprites::resultsColors[RaceSolo::challengeCompleted ? 1 : 2];
}

void ResultsSolo::SetWorldCanvasTime() {
  CanvasWorldTime::ResetTextAndAnimation();
  CanvasWorldTime::startTransform =
      InstantiateCars::inst->playerCar->Find("CarBodyWithWheels/WheelColliders/WheelFR_collider");
  CanvasWorldTime::goingRight = true;
  CanvasWorldTime::winLoseString =
      Tr(RaceSolo::challengeCompleted ? "WinnerCommentSmallerText" : "LoserCommentSmallerText");
  CanvasWorldTime::timeString = playerTime->text;
  engine::Log::Info("SetWorldCanvasTime");
}

void ResultsSolo::ReportScores() {
  MV2AchievementsAndLeaderboards::SubmitScoreInRace();
  MV2AchievementsAndLeaderboards::CheckForAchievementsInChallenges();
}

}  // namespace game
