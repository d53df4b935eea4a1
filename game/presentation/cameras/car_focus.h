#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Where the orbit camera looks: a target that eases to its place, and along what it shows to the end that is
// nearest to the camera. Stands on the orbit camera's object.
class CarFocus : public engine::Behaviour {
 public:
  inline static constexpr float camSpeed = 3.6f;  // share of its way that the target moves in a second

 protected:
  struct Preset {
    float xDeg, yDeg, desiredDistance;
    float minDistance, maxDistance;  // a minimum below 0 stays as it is
    float height = 0;                // m that it looks lower
  };
  static void Apply(const Preset& preset);
  void ShowLength(float metres);  // of what is on show; below 0 the look slides the other way
  void Slide(const engine::Object& reference, float sideways);
  void MoveTarget();
  static engine::Ref<engine::Object> PartOfCar(const char* path);
  static float Wheelbase();

  engine::Wired<engine::Object> mainTarget{this, "Target", false};
  engine::Vec3 targetDestination{0};
  float difFrontBack = 0;  // how far the look slides at most
};

// The box around everything that an object and those below it draw.
struct Bounds {
  engine::Vec3 middle{0}, size{0};
  static Bounds Of(const engine::Object& object);
};

}  // namespace game
