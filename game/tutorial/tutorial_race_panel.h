#pragma once
#include "game/tutorial/tutorial_panel.h"

namespace game {

// Guides through the first race, which waits at every hint; in later ones shows what else there is.
class TutorialRacePanel : public TutorialOf<TutorialRacePanel> {
 public:
  enum Step { kRevs, kLaunch, kFirstShift, kNitro, kSecondShift, kThirdShift, kNext, kMore };
  inline static bool obligatedPartDone = false;  // The steps before kMore are done.

  // True while those steps lock the other controls.
  static bool IsObligatory() { return inst && !obligatedPartDone; }
  // The first race has counted. Wherever the game ends from here on, the next start doesn't repeat the
  // lesson.
  static void KeepAsDone();
  void AcceptButton() override;
  void EnableScrollFinger();  // Shows how to look around.

  void Started() override;
  void Frame() override;

 private:
  engine::Wired<engine::Object> scrollHint{this, "scrollHint"};
  enum More { kBoost, kCamera, kDetails };
  bool hasShown[3]{};  // Which optional hints this race has shown.
  float depth = 0;     // Of the hint box; below 0 it is nearer.
  bool back = true;    // The depth is falling.

  void Lead();
  void AnimatedPositionZ();
  void ShowCamera();
  void ShowMore(More more);
};

}  // namespace game
