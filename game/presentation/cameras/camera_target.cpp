#include "game/presentation/cameras/camera_target.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/camera.h"
#include "game/car/cars_in_play.h"
#include "game/garage/car_panel.h"
#include "game/hub/player_home.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/render_texture_script.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(CameraTarget)

using engine::Clock;

namespace {
constexpr std::array<DriveIn::Shot, DriveIn::kShots> kShots{
    {{-19, 0, 0.35f}, {-10, 0, 0.35f, true}, {-4, 0, 0.35f}, {3.3f, 0, 0.85f}}};
}

CameraTarget::CameraTarget() : intro(kShots, -19) {}

void CameraTarget::CamTargetPosition() {
  if (auto center = PartOfCar("CarCenter")) targetDestination = center->Position();
  if (auto wheel = PartOfCar("CarBodyWithWheels/WheelColliders/WheelFL_collider"))
    maxOffsetX = std::abs(wheel->Position().x) * 0.5f;
  ShowLength(Wheelbase());
}

void CameraTarget::CameraTargetCar() {
  auto& orbit = *CameraRotate::inst;
  orbit.xDeg = CarPanel::showTabMenu ? -220 : -145;
  orbit.yDeg = 2;
  orbit.desiredDistance = 6;
  CamTargetPosition();
}

void CameraTarget::Frame() {
  auto car = PlayerCar();
  bool isOver = PlayerHome::inst->isAnimationFinish;
  CameraRotate::inst->SetEnabled(isOver);
  if (!car) return;
  if (!targetOnce && intro.IsOver(car->Position().z)) {  // After a tap the car jumps to its mark.
    targetOnce = true;
    EndIntro();
  }
  if (isOver) {
    CamTargetPosition();
    MakeRoom(*car);
  } else {
    intro.Play(shots, object());
  }
  bool isAside = CarPanel::showTabMenu && !GMS::cameraCheck;
  Slide(*car, isAside ? maxOffsetX * glm::dot(object().Forward(), car->Forward()) : 0);
  MoveTarget();
}

// Shifts and zooms the view so that the whole car stands in the space that the panels leave free.
void CameraTarget::MakeRoom(const engine::Object& car) {
  constexpr float kCarHalfWidth = 0.95f, kLeastZoom = 0.4f, kHalfScreen = 640;
  constexpr struct {
    float middle, width;
  } kScreen{640, 1248}, kBesideColumn{444, 824}, kBetweenColumns{640, 432};
  auto center = car.Find("CarCenter");
  if (!center || !GMS::myMainCamera || InstantiatePanel::IsAPanelActive()) return;
  auto& camera = *GMS::myMainCamera;
  auto& room = GMS::cameraCheck ? kScreen : CarPanel::showTabMenu ? kBetweenColumns : kBesideColumn;
  float left = 1e6f, right = -1e6f;
  for (float x : {-kCarHalfWidth, kCarHalfWidth})
    for (float z : {0.f, 2 * center->localPosition.z}) {
      float corner = camera.WorldToScreen(car.PointToWorld({x, center->localPosition.y, z})).x;
      left = std::min(left, corner), right = std::max(right, corner);
    }
  // Only the lens makes room, so a pinch still brings the camera closer.
  auto& orbit = *CameraRotate::inst;
  float width = (right - left) / camera.zoom * orbit.currentDistance / orbit.averageDistance;
  float step = engine::Clamp01(Clock::deltaTime * camSpeed);
  camera.shift.x += (room.middle - (left + right) / 2) / kHalfScreen * step;
  camera.zoom =
      engine::Lerp(camera.zoom, std::clamp(room.width / std::max(width, 1.f), kLeastZoom, 1.f), step);
}

// Cars that are chosen from now on stand where this one has stopped.
void CameraTarget::EndIntro() {
  auto start = engine::Object::FindByName("StartPosition1"), stage = engine::Object::FindByName("Player1");
  if (start && stage) start->SetPosition(stage->Position());
  PlayerHome::inst->isAnimationFinish = true;
  CameraRotate::inst->SetEnabled(true);  // A tap moves the car to its mark in this very frame.
  RenderTextureScript::TakeShot();
  CameraTargetCar();
}

}  // namespace game
