#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/rig.h"
#include "game/wired.h"

namespace game {

// The cameras of races and drives: intro, chase, finish line and results. The directors choose among them,
// and this moves them with the player's car. They are placed for the right lane and mirrored for the left.
class MyCameraRigScript : public engine::Behaviour {
 public:
  inline static engine::Ref<MyCameraRigScript> inst;
  engine::Ref<engine::Cutscene> playableDirector;  // The intro of this race.
  bool finishPlayingResultAnimation = false;       // The results screen may appear.
  float defaultAutoCamX = 0;                       // Metres from the middle of the strip.
  float autoCamOffsetX = 0, autoCamOffsetY = 0,
        autoCamOffsetZ = 0;  // They grow with the gap between the cars.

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
  void TurnOnResultsPlayableDirector();  // Shows the opponent's car, then the player's.
  void TurnOffResultsPlayableDirector();
  void PlayResultsPlayableDirector(bool playForComputer, bool isRightSide);

  static bool IsRightSide();  // Returns whether the player has the right lane.
  static float FocalLengthToVerticalFOV(float focalLength, float sensorSize);  // In degrees.

  static void ReconstructPath(std::vector<engine::Vec3>& path, float offsetX);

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
  float distanceMinus = 0, finishProportion = 0;  // Where the finish camera's run began, and its progress.
  float lastCarZ = 0;
  float chasePush = 0;         // Metres that the chase camera is pushed along its view.
  bool introHasBegun = false;  // Online the intro waits for the other car.
  bool onlyOnce = false;       // The finish camera's run has begun.
  bool resultsAlreadyPlayedForPlayer = false, showTimeOnlyOnce = false;
  bool wasOrbiting = false;  // In the last frame.

  void SetCamerasTargetAndFollowTargets();
  void Mirror();
  void Shake();
  void Widen();
  void Chase(float carZ);
  void WatchFinish(float carZ);
  void KeepOrbitAhead(float carZ);
  void RunResults();
};

}  // namespace game
