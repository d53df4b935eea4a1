#include "game/presentation/cameras/drive_in.h"

#include "engine/core/clock.h"

namespace game {

using engine::Vec3;

bool DriveIn::Play(float carZ, const engine::WiredList<engine::Object>& cameras, engine::Object& camera) {
  float time = engine::Clock::deltaTime;
  isArmed = isArmed || carZ <= start;
  if (!isArmed) return false;
  for (shot = 0; shot < kShots && carZ > shots[shot].until;) ++shot;
  if (shot == kShots) return true;
  auto& place = *cameras[shot];
  place.localRotation = engine::Euler({0, shots[shot].turn * time, 0}) * place.localRotation;
  place.localPosition.z += shots[shot].move * time;
  auto world = place.ToWorld();  // the axes: its parent may be mirrored
  camera.SetPosition(Vec3(world[3]));
  camera.SetRotation(engine::LookRotation(Vec3(world[2]), Vec3(world[1])));
  return false;
}

}  // namespace game
