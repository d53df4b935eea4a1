#include "game/presentation/cameras/drive_in.h"

#include "engine/core/clock.h"

namespace game {

using engine::Vec3;

bool DriveIn::IsOver(float carZ) {
  isArmed = isArmed || carZ <= start;
  for (cameraView = 0; cameraView < kShots && carZ > shots[cameraView].until;) ++cameraView;
  return isArmed && cameraView == kShots;
}

void DriveIn::Play(const engine::WiredList<engine::Object>& cameras, engine::Object& camera) {
  if (!isArmed || cameraView == kShots) return;
  float time = engine::Clock::deltaTime;
  auto& shot = *cameras[cameraView];
  shot.localRotation = engine::Euler({0, shots[cameraView].turn * time, 0}) * shot.localRotation;
  shot.localPosition.z += shots[cameraView].move * time;
  if (int next = cameraView + 1; next < kShots && shots[next].goesOn)
    cameras[next]->localPosition.z = shot.localPosition.z;
  auto world = shot.ToWorld();  // Its parent may be mirrored, which only the axes show.
  camera.SetPosition(Vec3(world[3]));
  camera.SetRotation(engine::LookRotation(Vec3(world[2]), Vec3(world[1])));
}

}  // namespace game
