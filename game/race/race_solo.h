#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
class Drivetrain;
struct SoloChallenge;

// A challenge against a time or a speed, alone on the strip. It begins when the player launches; a ghost
// keeps the target.
class RaceSolo : public engine::Behaviour {
 public:
  inline static engine::Ref<RaceSolo> inst;
  inline static bool startChallenge = false;      // the player has launched
  inline static bool challengeFinish = false;     // the run is over
  inline static bool challengeCompleted = false;  // the target was beaten
  float distance = 0;                             // m
  float timeToBeat = 0;                           // s; 0 where a speed counts
  float playTime = 0;                             // s since the launch; after the run, its result
  float trapSpeed = 0;                            // km/h, the result of the top-speed challenge
  const SoloChallenge* challenge = nullptr;       // Its results outlive the event, which its prize may end.
  engine::Wired<engine::Object> runner{this, "GhostRunner"};

  int Order() const override { return 30; }
  void Created() override;
  void Started() override;
  void Refreshed() override;
  void Frame() override;
  void LateFrame() override;
  void Quitting() override;
  void Destroyed() override;

 private:
  using Text = engine::Wired<engine::Text>;
  Text startMessageText{this, "StartMessageText"}, targetTitleText{this, "targetTitleText"},
      targetText{this, "targetText"}, targetDisplayWorld{this, "targetDisplayWorld"},
      playerNameText{this, "playerNameText"};
  engine::Wired<engine::Rectangle> startPanel{this, "SoloStartPanel"};
  engine::Wired<engine::Object> startMessage{this, "StartMessagePanel"}, secondsStrip{this, "SecondsStrip"};
  float glow = 0, timer = 0;  // share of the target time that has passed

  static void Reset();
  bool IsRunning() const { return startChallenge && !challengeFinish; }
  void Launch();
  void Watch(Drivetrain& car, float z);
  bool Finish(Drivetrain& car, float z);
};

}  // namespace game
