#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Decides where the orbit camera looks, and stands on that camera's object. The target eases to its
// destination, and the look slides along what is shown towards the end that is nearest to the camera.
class CarFocus : public engine::Behaviour {
 public:
  inline static constexpr float camSpeed = 3.6f;  // The share of its way that the target covers per second.

 protected:
  struct Preset {
    float xDeg, yDeg, desiredDistance;
    float minDistance, maxDistance;  // A minimum below 0 leaves the old one.
    float height = 0;                // The camera looks this many metres lower.
  };
  void Apply(const Preset& preset);
  void ShowLength(float metres);  // The length of what is shown; below 0 the look slides the other way.
  void Slide(const engine::Object& reference, float sideways);
  void MoveTarget();
  // Returns what the look at that object takes in. A drive train can reach through the whole car, so its
  // gearbox stands for it.
  static engine::Ref<engine::Object> Heart(const char* name);
  static engine::Ref<engine::Object> PartOfCar(const char* path);
  static float Wheelbase();

  engine::Wired<engine::Object> mainTarget{this, "Target", false};
  engine::Setting<float> offsetX{this, "offsetX"};  // A sideways shift of the look that a scene may set.
  engine::Vec3 targetDestination{0};
  float difFrontBack = 0;  // How far the look slides at most.
};

// The box around everything that an object and those below it draw.
struct Bounds {
  engine::Vec3 middle{0}, size{0};
  static Bounds Of(const engine::Object& object);
};

}  // namespace game
