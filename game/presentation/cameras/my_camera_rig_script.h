#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/rig.h"
#include "game/wired.h"

namespace game {

// The cameras of races and drives: intro, chase, finish line, results. The directors choose among them; this
// moves them with the player's car. They stand for a player in the right lane and are mirrored for the left
// one.
class MyCameraRigScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyCameraRigScript> inst;
  engine::Ref<engine::Cutscene> playableDirector;  // the intro of this race
  bool finishPlayingResultAnimation = false;       // the results may show themselves
  float defaultAutoCamX = 0;                       // m from the middle of the strip
  engine::Vec3 autoCamOffset{0};                   // m, from how far the cars are apart

  void TurnOnAutomaticRaceCamera();
  void TurnOffAutomaticRaceCamera();
  void TurnOnFinishRaceCamera();
  void TurnOffFinishRaceCamera();
  void TurnOnZoomFinishCamera();
  void TurnOffZoomFinishCamera();
  void TurnOnResultCamera();
  void TurnOffResultCamera();
  void TurnOnMultiplayerCamera();
  void TurnOffMultiplayerCamera();
  void PlayIntroAnimation();
  void SkipIntroAnimation();
  void TurnOnResultsPlayableDirector();  // shows the opponent's car, then the player's
  void TurnOffResultsPlayableDirector();
  void PlayResultsPlayableDirector(bool playForComputer, bool isRightSide);

  static bool IsRightSide();                                                   // the player's lane
  static float FocalLengthToVerticalFOV(float focalLength, float sensorSize);  // degrees

  int Order() const override { return 20; }
  void Created() override;
  void Started() override;
  void LateFrame() override;
  void Disabled() override;

 private:
  using Object = engine::Object;
  using Camera = engine::VirtualCamera;
  Wired<engine::CameraRig> brain{this, "CameraRig"};
  Wired<Camera> orbit{this, "Orbit Main Camera"};
  Wired<engine::Cutscene> intro1{this, "intro1"}, intro2{this, "intro2"};
  Wired<engine::Cutscene> resultsPlayableDirector{this, "resultsPlayableDirector"};
  Wired<Object> multiplayerWaitPlayableDirector{this, "multiplayerWaitPlayableDirector"};
  Wired<Object> automaticRaceCamera{this, "automaticRaceCamera"}, finishRaceCamera{this, "finishRaceCamera"};
  Wired<Object> zoomFinishCamera{this, "zoomFinishCamera"}, resultCamera{this, "resultCamera"};
  engine::Ref<Camera> autoCam, finishRaceCam, zoomFinishCam, resultCam;

  float pathLength = 0, amplitude = 0.3f, frequency = 0.5f, perspective = 0;
  float distanceMinus = 0, finishProportion = 0;  // the finish camera's way: where it began, its share
  float lastCarZ = 0;
  bool introHasBegun = false;  // online, where it waits for the other car
  bool onlyOnce = false;       // the finish camera's way has begun
  bool resultsAlreadyPlayedForPlayer = false, showTimeOnlyOnce = false;

  void Mirror();
  void Shake();
  void Widen();
  void Chase(float carZ);
  void WatchFinish(float carZ);
  void KeepOrbitAhead(float carZ);
  void RunResults();
};

}  // namespace game
