#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Ends a solo challenge: it switches to the finish camera, shows the outcome, opens the results and parks the
// car.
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
