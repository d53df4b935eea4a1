#include "game/race/hud/comment_panel.h"

#include "engine/core/log.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/hub/shared/colors_and_sprites.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/presentation/scale_and_opacity_effect.h"
#include "game/race/hud/shift_text_move.h"
#include "game/race/race_finish.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CommentPanel)

namespace {
enum Grade { kBad, kGood, kPerfect, kWinner };

int LaunchGrade(int byRevs, float reaction) {
  int points = byRevs + (reaction < 0.2f ? 2 : reaction < 0.5f ? 1 : 0);
  return points >= 4 ? kPerfect : points >= 2 ? kGood : kBad;
}
}  // namespace

void CommentPanel::Created() {
  inst = this;
  recordPanel->anchoredPosition = engine::Vec2(GMS::bottomPanelPosition);
  for (auto* comment : {&launch, &shift, &outcome}) comment->entrance->fromScale = 1.2f;
}

void CommentPanel::Comment::Say(const std::string& key, int grade) {
  text->SetKey(key);
  text->color = ColorsAndSprites::commentColors[grade];
}

void CommentPanel::SayLaunch(int grade) {
  constexpr const char* kKeys[] = {"PoorLaunchComment", "GoodLaunchComment", "PerfectLaunchComment"};
  launch.Say(kKeys[grade], grade);
}

void CommentPanel::ReactionComment(int launchQuality, float time, int launchRpm) {
  auto* car = PlayerModel();
  if (!inst || !car) return;
  bool isFalseStart = launchQuality < 0;
  auto& words = inst->launchTimeText->text;
  // Where only the time counts, the reaction doesn't. Online the first at the line wins, too.
  if (GMS::race && GMS::raceByTime && !GMS::isMultiPlayer) {
    inst->SayLaunch(car->launchPerformance);
    words = std::to_string(launchRpm) + GMS::rpmText;
  } else if (isFalseStart) {
    inst->launch.Say("FalseStartComment", kBad);
    words = time > 0 ? "-" + GMS::Format(time) : "";
  } else {
    car->launchPerformance = LaunchGrade(launchQuality, time);
    inst->SayLaunch(car->launchPerformance);
    words = GMS::Format(time);
  }
  engine::Log::Info("Text = " + words);
  inst->launchTimeText->color = inst->launch.text->color;
  inst->Present(inst->launch);
}

void CommentPanel::PostTimeAccelerationComment(float time) {
  if (!inst) return;
  Comment& comment = inst->launch;
  comment.text->SetKey("");
  comment.text->text = (GMS::kph ? "0-100 " : "0-62 ") + GMS::speedText;
  inst->launchTimeText->text = GMS::Format(time);
  inst->Present(comment);
}

void CommentPanel::ShiftComment(int shiftQuality) {
  if (!inst) return;
  constexpr struct {
    const char* key;
    Grade grade;
  } kShifts[] = {{"VeryPoorShiftComment", kBad},
                 {"PoorShiftComment", kBad},
                 {"GoodShiftComment", kGood},
                 {"PerfectShiftComment", kPerfect},
                 {"PenaltyComment", kBad}};
  if (size_t row = shiftQuality + 1; row < std::size(kShifts))
    inst->shift.Say(kShifts[row].key, kShifts[row].grade);
  inst->shift.entrance->object().Get<ShiftTextMove>()->Restart();
  inst->Present(inst->shift);
}

void CommentPanel::Present(Comment& comment) {
  auto color = comment.gradient->color = comment.text->color;
  InstantiateParticles::inst->InstantiateShiftParticles(comment.text->object(), color);
  if (ScaleAndOpacityEffect::inst) ScaleAndOpacityEffect::inst->ChangeColor(color);
  Stop(comment.fading);  // The previous comment's fade would hide this one too early.
  comment.fading = Run(Fade(comment.entrance));
}

engine::Sequence CommentPanel::Fade(engine::Ref<engine::Animator> entrance) {
  entrance->Play();
  co_await GMS::secondDelay;
  entrance->SetBool("Show", false);
}

void CommentPanel::WhoWonComment(int winner) {
  if (!inst) return;
  constexpr const char* kKeys[] = {"WinnerComment", "LoserComment", "DisqualifiedComment"};
  if (size_t(winner) < std::size(kKeys)) inst->outcome.Say(kKeys[winner], winner == 0 ? kWinner : kBad);
  inst->outcome.gradient->color = inst->outcome.text->color;
  inst->shift.entrance->SetBool("Show", false);
  if (!inst->showWhoWonPanel) GameSounds::PanelSound();
  inst->showWhoWonPanel = true;
}

void CommentPanel::PersonalBest(int best) {
  if (!inst) return;
  inst->showRecordPanel = true;
  inst->personalBestText->SetKey(best == 0 ? "PersonalBestComment" : "CarBestComment");
}

void CommentPanel::Frame() {
  outcome.entrance->SetBool("Show", showWhoWonPanel);
  if (showRecordPanel && (GMS::newPersonalBest || GMS::newCarBest))
    GMS::TranslatePanel(recordPanel, GMS::bottomPanelPosition, GMS::zeroPosition, !RaceFinish::stopCars, true,
                        GMS::upDownPanelSpeed);
  if (!RaceFinish::stopCars) return;
  // The camera cuts to the opponent next, and both are the player's.
  outcome.entrance->object().SetActive(false);
  recordPanel->object().SetActive(false);
}

}  // namespace game
