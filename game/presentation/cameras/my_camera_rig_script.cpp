#include "game/presentation/cameras/my_camera_rig_script.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "game/car/cars_in_play.h"
#include "game/car/drivetrain.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/presentation/cameras/camera_drive.h"
#include "game/presentation/cameras/camera_race.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/race/hud/canvas_world_time.h"
#include "game/race/race_finish.h"
#include "game/race/results/results_screen.h"
#include "game/race/solo_challenge.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MyCameraRigScript, TurnOffResultCamera)

using engine::Clock;
using engine::Vec3;

namespace {
constexpr float kHandOver = 0.2f;  // Seconds before the end of a cut-scene.
constexpr float kCalmShake = 0.3f, kCalmFrequency = 0.5f;
constexpr float kLongLens = 17.0615f;  // The field of view of an 80 mm lens.

bool IsShown(const engine::Object& object) { return object.activeSelf(); }
}  // namespace

float MyCameraRigScript::FocalLengthToVerticalFOV(float focalLength, float sensorSize) {
  return focalLength < 0.001f ? 180 : std::atan(sensorSize / 2 / focalLength) * 2 * engine::kDegrees;
}

void MyCameraRigScript::ReconstructPath(std::vector<Vec3>& path, float offsetX) {
  for (auto& waypoint : path) waypoint.x += offsetX;
}

bool MyCameraRigScript::IsRightSide() {
  auto car = PlayerCar();
  return car ? car->Position().x >= 0 : MultiplayerCars::isHost;
}

// ---------------------------------------------------------------- switches

void MyCameraRigScript::TurnOnAutomaticRaceCamera() { GMS::SetActiveSafe(automaticRaceCamera, true); }
void MyCameraRigScript::TurnOffAutomaticRaceCamera() { GMS::SetActiveSafe(automaticRaceCamera, false); }
void MyCameraRigScript::TurnOnFinishRaceCamera() { GMS::SetActiveSafe(finishRaceCamera, true); }
void MyCameraRigScript::TurnOffFinishRaceCamera() { GMS::SetActiveSafe(finishRaceCamera, false); }
void MyCameraRigScript::TurnOnZoomFinishCamera() { GMS::SetActiveSafe(zoomFinishCamera, true); }
void MyCameraRigScript::TurnOffZoomFinishCamera() { GMS::SetActiveSafe(zoomFinishCamera, false); }
void MyCameraRigScript::TurnOnMultiplayerCamera() {
  GMS::SetActiveSafe(multiplayerWaitPlayableDirector, true);
}
void MyCameraRigScript::TurnOffMultiplayerCamera() {
  GMS::SetActiveSafe(multiplayerWaitPlayableDirector, false);
}

void MyCameraRigScript::TurnOffResultCamera() { GMS::SetActiveSafe(resultCamera, false); }
void MyCameraRigScript::TurnOnResultCamera() {
  if (IsShown(*resultCamera)) return;
  resultCamera->SetActive(true);
  resultCam->fieldOfView = CameraRotate::minPerspective;
  if (auto& results = ResultsScreen::inCharge) results->Celebrate();
}

void MyCameraRigScript::PlayIntroAnimation() {
  if (IsShown(playableDirector->object())) return;
  playableDirector->object().SetActive(true);
  playableDirector->Play();
}

void MyCameraRigScript::SkipIntroAnimation() {
  // A tap puts the cars on the line from metres behind it, which a blend would show.
  if (playableDirector->time < playableDirector->duration - kHandOver) {
    brain->Cut();
    if (auto free = CameraRotate::inst)
      free->object().SetRotation(engine::Euler({free->yDeg, free->xDeg, 0}));
  }
  if (GMS::race) CameraRace::inst->AnimationFinish();
  if (GMS::drive) CameraDrive::inst->AnimationFinish();
  playableDirector->object().SetActive(false);
}

// ---------------------------------------------------------------- start

void MyCameraRigScript::Created() { inst = this; }
void MyCameraRigScript::Disabled() { inst = nullptr; }

void MyCameraRigScript::Started() {
  if (!brain->blends.empty()) {
    brain->blends[0].style = engine::CameraRig::kCurve;
    brain->blends[0].curve = GMS::cameraBlendCurve;
  }
  autoCam = automaticRaceCamera->GetInChildren<Camera>();
  finishRaceCam = finishRaceCamera->GetInChildren<Camera>();
  zoomFinishCam = zoomFinishCamera->GetInChildren<Camera>();
  resultCam = resultCamera->GetInChildren<Camera>();
  if (auto place = Object::FindByName("CameraResultsPosition")) {
    resultCamera->SetPosition(place->Position());
    resultCamera->SetRotation(place->Rotation());
  }
  zoomFinishCamera->localPosition.z = GMS::distance;
  ReconstructPath(*autoCam->path, 1.5f);
  defaultAutoCamX = autoCam->path->front().x;
  pathLength = autoCam->PathLength() * automaticRaceCamera->localScale.z;
  perspective = CameraRotate::minPerspective;
  if (!IsRightSide()) Mirror();

  int randomAnimation = engine::Random::Range(0, 2);
  playableDirector = randomAnimation == 0 ? intro1 : intro2;
  if (!GMS::race) return;
  SetCamerasTargetAndFollowTargets();
  if (GMS::isMultiPlayer)
    TurnOnMultiplayerCamera();
  else
    PlayIntroAnimation();
}

// In drives the cameras keep the targets that the scene gives them.
void MyCameraRigScript::SetCamerasTargetAndFollowTargets() {
  autoCam->lookAt = autoCam->follow = Object::FindByName("Runner");
  finishRaceCam->lookAt = finishRaceCam->follow = zoomFinishCam->lookAt = autoCam->lookAt;
  resultCam->lookAt = Object::FindByName("CarCenters");
}

void MyCameraRigScript::Mirror() {
  for (auto* object : {&intro1->object(), &intro2->object(), automaticRaceCamera.Get(),
                       finishRaceCamera.Get(), zoomFinishCamera.Get()}) {
    object->localScale.x = -1;
    for (auto& camera : object->GetAllInChildren<Camera>()) camera->lookOffset.x *= -1;
  }
}

// ---------------------------------------------------------------- each frame

void MyCameraRigScript::LateFrame() {
  if (!introHasBegun && GMS::isMultiPlayer && PlayerCar() && OpponentCar()) {
    introHasBegun = true;
    TurnOffMultiplayerCamera();
    PlayIntroAnimation();
  }
  if (playableDirector->activeAndEnabled() && !CameraRace::isAnimationFinish &&
      playableDirector->time >= playableDirector->duration - kHandOver)
    SkipIntroAnimation();

  if (auto car = PlayerCar(); car && PlayerModel()) {
    float z = car->Position().z;
    Shake();
    Widen();
    Chase(z);
    WatchFinish(z);
    KeepOrbitAhead(z);
  }
  if (resultsPlayableDirector->activeAndEnabled()) RunResults();
}

void MyCameraRigScript::Shake() {
  auto& car = *PlayerModel();
  float push = GMS::pause ? 0 : car.carSpeed * car.TPS * Clock::timeScale;
  amplitude = std::clamp(push * 0.005f, kCalmShake, 0.5f);
  frequency = std::clamp(push * 0.035f, kCalmFrequency, 8.f);
  bool isOrbiting = CameraRotate::inst && CameraRotate::inst->activeAndEnabled();
  autoCam->shakeAmplitude = amplitude;
  autoCam->shakeFrequency = frequency;
  orbit->shakeAmplitude = isOrbiting ? amplitude : kCalmShake;
  orbit->shakeFrequency = isOrbiting ? frequency : kCalmFrequency;
}

// The view widens with speed and narrows during a shift.
void MyCameraRigScript::Widen() {
  auto& car = *PlayerModel();
  constexpr float kFastest = 300;  // km/h
  float least = CameraRotate::minPerspective, most = CameraRotate::maxPerspective;
  perspective = car.gearUp ? GMS::Proportionalize(car.carSpeed, 0, kFastest, least, most)
                           : engine::Lerp(perspective, least, Clock::deltaTime);
  autoCam->fieldOfView = perspective;
}

void MyCameraRigScript::Chase(float carZ) {
  constexpr float kLaunch = 80;  // Metres until the camera has caught up with the car.
  constexpr float kPushing = 8;  // The share of the way per second; the push turns round at the launch.
  constexpr Vec3 kForward{0, 0, 1};
  static const engine::Curve camCustomAnimCurve({{0, 0.88f}, {0.02f, 1}});
  float difShiftZoom = 1;
  if (carZ > 0 && autoCam->lookAt)
    difShiftZoom = -2 * glm::dot(brain->object().Rotation() * kForward, autoCam->lookAt->Forward());
  Vec3 offsetPos{0, 0, 1.75f};
  if (GMS::race)
    offsetPos = {std::clamp(autoCamOffsetX, -1.f, 1.f), std::clamp(autoCamOffsetY, 0.f, 0.5f),
                 std::clamp(autoCamOffsetZ + 1.75f, -8.f, 4.f)};
  // The test track goes on beyond the end of the path.
  offsetPos.z += std::max(carZ - pathLength, 0.f) / automaticRaceCamera->localScale.z;
  float point = carZ / pathLength, distanceRatio = carZ / kLaunch;
  autoCam->pathPosition =
      point * autoCam->PathMaximum() *
      (GMS::race ? GMS::raceCurve.Evaluate(distanceRatio) : camCustomAnimCurve.Evaluate(point));

  float perspectiveDistanceDif =
      GMS::Proportionalize(perspective, CameraRotate::minPerspective, CameraRotate::maxPerspective, 0, 1.5f);
  float push =
      (CameraRotate::inst ? CameraRotate::inst->shiftZoomDif : 0) * difShiftZoom + perspectiveDistanceDif;
  chasePush = engine::Lerp(chasePush, push, Clock::deltaTime * kPushing);
  autoCam->pathOffset =
      offsetPos + autoCam->rotation * kForward * chasePush * Vec3(automaticRaceCamera->localScale.x, 1, 1);
}

void MyCameraRigScript::WatchFinish(float carZ) {
  constexpr float kAtLine = 0.55f, kStretch = 80;
  constexpr float kBehindCar = 10, kPursuit = 4;  // The camera goes after a car that is further away.
  constexpr float kAheadOfCar = 25;               // Where there is no line, it keeps this near.
  bool hasNoLine = SoloChallenge::Is(SoloChallenge::kTo100) || SoloChallenge::Is(SoloChallenge::kSpeed);
  float speed = PlayerModel()->carSpeed;
  if (IsShown(*finishRaceCamera)) {
    bool isPlaced = std::exchange(onlyOnce, true);  // On its first frame the camera has no position yet.
    if (!isPlaced) {
      distanceMinus = GMS::distance - speed * RaceFinish::checkDistanceFinishRatio;
    }
    finishProportion = finishProportion < kAtLine
                           ? GMS::Proportionalize(carZ, distanceMinus, GMS::distance, 0, kAtLine)
                           : engine::Lerp(finishProportion, 1.f, Clock::deltaTime);
    finishRaceCam->pathPosition = finishProportion * finishRaceCam->PathMaximum();
    float gap = isPlaced ? carZ - finishRaceCam->position.z : 0;
    float tooFar = std::max(gap - kBehindCar, 0.f) + (hasNoLine ? std::min(gap + kAheadOfCar, 0.f) : 0);
    finishRaceCam->pathOffset.z += tooFar * engine::Clamp01(Clock::deltaTime * kPursuit);
  } else {
    Vec3 finishRacePos(0, 0, hasNoLine ? carZ + speed * RaceFinish::checkDistanceRatio : GMS::distance + 10);
    finishRaceCamera->SetPosition(finishRacePos);
  }
  if (!onlyOnce) return;
  float line = GMS::race ? GMS::distance : finishRaceCamera->Position().z;
  finishRaceCam->fieldOfView =
      GMS::Proportionalize(carZ, line - kStretch, line, kLongLens, CameraRotate::minPerspective);
  Vec3 zoomFinishPos(finishRaceCam->position.x, 0.25f, GMS::distance);
  zoomFinishCam->object().SetPosition(zoomFinishPos);
  zoomFinishCam->fieldOfView = finishRaceCam->fieldOfView;
}

// While the orbit camera is off it stays ahead of the car, so a change to it comes from the front.
void MyCameraRigScript::KeepOrbitAhead(float carZ) {
  bool isOrbiting = CameraRotate::inst && CameraRotate::inst->activeAndEnabled();
  Vec3 place = orbit->object().Position();
  if (std::exchange(wasOrbiting, isOrbiting) || brain->isBlending)  // The blend begins after this frame.
    place.z += carZ - lastCarZ;
  else
    place.z = carZ + std::abs(place.z - carZ);
  if (!isOrbiting && carZ < GMS::distance) orbit->object().SetPosition(place);
  lastCarZ = carZ;
}

// ---------------------------------------------------------------- results

void MyCameraRigScript::TurnOnResultsPlayableDirector() {
  if (IsShown(resultsPlayableDirector->object())) return;
  resultsPlayableDirector->object().SetActive(true);
  if (GMS::race)
    PlayResultsPlayableDirector(true, IsRightSide());
  else
    PlayResultsPlayableDirector(false, false);
}

void MyCameraRigScript::TurnOffResultsPlayableDirector() {
  if (!IsShown(resultsPlayableDirector->object())) return;
  resultsPlayableDirector->object().SetActive(false);
  CanvasWorldTime::FadeOut();
  finishPlayingResultAnimation = true;
}

void MyCameraRigScript::PlayResultsPlayableDirector(bool playForComputer, bool isRightSide) {
  auto car = playForComputer ? OpponentCar() : PlayerCar();
  if (!car) {  // The online opponent has left.
    TurnOffResultsPlayableDirector();
    TurnOnResultCamera();
    return;
  }
  auto& scene = resultsPlayableDirector->object();
  scene.SetPosition(car->Position());
  scene.SetRotation(car->Rotation());
  scene.localScale.x = playForComputer == isRightSide ? -1 : 1;
  if (!playForComputer) {
    resultsAlreadyPlayedForPlayer = true;
    if (auto& results = ResultsScreen::inCharge) {
      results->SetWorldCanvasTime(false, isRightSide);
      results->Celebrate();
    }
  }
  showTimeOnlyOnce = false;
  resultsPlayableDirector->time = 0;
  resultsPlayableDirector->Play();
}

void MyCameraRigScript::RunResults() {
  constexpr float kCaption = 2.3f;  // Seconds before the end.
  auto& scene = *resultsPlayableDirector;
  if (scene.time >= scene.duration - kHandOver) {
    if (!resultsAlreadyPlayedForPlayer) return PlayResultsPlayableDirector(false, IsRightSide());
    TurnOffResultsPlayableDirector();
    TurnOnResultCamera();
    engine::Log::Info("Results sont fini");
  } else if (scene.time >= scene.duration - kCaption && !showTimeOnlyOnce) {
    showTimeOnlyOnce = true;
    if (CanvasWorldTime::inst) CanvasWorldTime::inst->StartEffect();
  }
}

}  // namespace game
