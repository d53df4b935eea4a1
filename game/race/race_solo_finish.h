#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What follows a solo challenge: the camera at the line, a word on the outcome, the results, and the car on
// its place there.
class RaceSoloFinish : public engine::Behaviour {
 public:
  inline static engine::Ref<RaceSoloFinish> inst;
  void ChallengeCompleted() { EndRun(0); }  // the target was beaten
  void ChallengeFinish() { EndRun(1); }     // it was missed

  int Order() const override { return 40; }
  void Created() override { inst = this; }
  void Frame() override;
  void Destroyed() override;

 private:
  engine::Wired<engine::Object> playerWinPosition{this, "playerWinPosition"},
      windParticle{this, "windParticle"};
  bool cameraAtLine = false;

  void EndRun(int outcomeComment);
  void WaitAtLine();
  engine::Sequence Finish();
  void FinishPosition();
};

}  // namespace game
