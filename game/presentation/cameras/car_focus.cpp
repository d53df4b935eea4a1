#include "game/presentation/cameras/car_focus.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/graphics/renderables.h"
#include "game/car/cars_in_play.h"
#include "game/presentation/cameras/camera_rotate.h"

namespace game {

using engine::Clock;
using engine::Object;
using engine::Vec3;

void CarFocus::Apply(const Preset& preset) {
  auto& orbit = *CameraRotate::inst;
  orbit.xDeg = preset.xDeg, orbit.yDeg = preset.yDeg;
  orbit.desiredDistance = preset.desiredDistance;
  if (preset.minDistance >= 0) orbit.minDistance = preset.minDistance;
  orbit.maxDistance = preset.maxDistance;
  // The target moves along, so that the look begins where it was.
  Vec3 offset(0, preset.height, 0);
  mainTarget->SetPosition(mainTarget->Position() + offset - orbit.targetOffset);
  orbit.targetOffset = offset;
}

void CarFocus::ShowLength(float metres) { difFrontBack = metres * CameraRotate::carFocusFrontToBackRatio; }

void CarFocus::Slide(const Object& reference, float sideways) {
  auto& offset = CameraRotate::inst->targetOffset;
  float offsetZ = difFrontBack * glm::dot(object().Right(), reference.Right());
  offset.x = engine::Lerp(offset.x, sideways, Clock::deltaTime);
  offset.z = engine::Lerp(offset.z, offsetZ, Clock::deltaTime);
}

void CarFocus::MoveTarget() {
  mainTarget->SetPosition(
      engine::Lerp(mainTarget->Position(), targetDestination, Clock::deltaTime * camSpeed));
}

engine::Ref<Object> CarFocus::Heart(const char* name) {
  auto shown = Object::FindByName(name);
  auto gearbox = shown ? shown->Find("TransmissionBlock") : nullptr;
  return gearbox ? gearbox : shown;
}

engine::Ref<Object> CarFocus::PartOfCar(const char* path) {
  auto car = PlayerCar();
  return car ? car->Find(path) : nullptr;
}

float CarFocus::Wheelbase() {
  auto front = PartOfCar("CarBodyWithWheels/WheelColliders/WheelFL_collider"),
       rear = PartOfCar("CarBodyWithWheels/WheelColliders/WheelRL_collider");
  return front && rear ? std::abs(front->Position().z - rear->Position().z) : 0;
}

Bounds Bounds::Of(const Object& object) {
  Vec3 from(1e9f), to(-1e9f);
  for (auto& renderer : object.GetAllInChildren<engine::MeshRenderer>()) {
    if (!renderer->mesh) continue;
    auto world = renderer->object().ToWorld();
    for (auto& vertex : renderer->mesh->vertices) {
      Vec3 place(world * engine::Vec4(vertex.position, 1));
      from = glm::min(from, place), to = glm::max(to, place);
    }
  }
  if (from.x > to.x) return {object.Position(), Vec3(0)};
  return {(from + to) * 0.5f, to - from};
}

}  // namespace game
