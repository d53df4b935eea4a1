#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The result of a car, written in the scene along its side while the camera shows it.
class CanvasWorldTime : public engine::Behaviour {
 public:
  inline static engine::Ref<CanvasWorldTime> inst;
  // The results set these before the text appears.
  inline static engine::Ref<engine::Object> startTransform;  // a front wheel
  inline static bool goingRight = false;                     // The text runs to the right from there.
  inline static std::string timeString, winLoseString;
  inline static std::string noteString;  // explains an outcome that the figures contradict

  static void ResetTextAndAnimation();  // at a cut
  static void FadeOut();                // while the shot goes on
  static void StopAll();
  void StartEffect();

  void Created() override;

 private:
  engine::Wired<engine::Image> plate{this, "worldTimePlate"};
  engine::Wired<engine::Text> myTimeText{this, "myTimeText"}, myWinLoseText{this, "myWinLoseText"},
      noteText{this, "noteText"};
};

}  // namespace game
