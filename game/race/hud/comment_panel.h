#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// Shows comments on the launch, each shift, the outcome and a new record. The static functions do nothing in
// a scene without this panel.
class CommentPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<CommentPanel> inst;

  // `launchQuality` is 0 poor, 1 good, 2 perfect or -1 false start. Except in races by time, it is combined
  // with the reaction time, and the resulting grade is stored in the car.
  static void ReactionComment(int launchQuality, float time, int launchRpm);
  static void ShiftComment(int shiftQuality);           // -1 very poor, 0 poor, 1 good, 2 perfect, 3 penalty
  static void WhoWonComment(int winner);                // 0 the player, 1 the opponent, 2 disqualified
  static void PersonalBest(int best);                   // 0 of all cars, 1 of this car
  static void PostTimeAccelerationComment(float time);  // Shows a 0-100 time in place of the launch.

  void Created() override;
  void Frame() override;

 private:
  using Text = engine::Text;

  // A line of text on a dark band that takes the text's colour.
  struct Comment {
    Comment(Behaviour* owner, const std::string& name)
        : entrance(owner, name.c_str()),
          text(owner, (name + "Text").c_str()),
          gradient(owner, (name + "Gradient").c_str()) {}
    Wired<engine::Animator> entrance;
    Wired<Text> text;
    Wired<engine::Image> gradient;
    int fading = 0;
    void Say(const std::string& key, int grade);  // the grade of `commentColors`
  };
  Comment launch{this, "launchComment"}, shift{this, "shiftComment"}, outcome{this, "outcomeComment"};
  Wired<Text> launchTimeText{this, "launchTimeText"}, personalBestText{this, "personalBestText"};
  Wired<engine::Rectangle> recordPanel{this, "recordPanel"};
  bool showRecordPanel = false, showWhoWonPanel = false;

  void SayLaunch(int grade);
  void Present(Comment& comment);
  static engine::Sequence Fade(engine::Ref<engine::Animator> entrance);
};

}  // namespace game
