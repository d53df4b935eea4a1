#pragma once
#include <memory>
#include <vector>

#include "engine/core/behaviour.h"
#include "engine/graphics/mesh.h"

// The things that move beside a strip. Their models are made in game/models/moving_pieces.cpp.
namespace game {

// A searchlight that swings to and fro. The name of its parent tells its colour.
class LigthTubes : public engine::Behaviour {
  void Started() override;
  void Frame() override;
  float randSpeed = 0, randPosition = 0;
};

// The start lights, which make way once they have run.
class Tree : public engine::Behaviour {
  void Frame() override;
};

class BobbingBoat : public engine::Behaviour {
  void Frame() override;
};

// A ship that heaves and pitches. Its origin lies 3.5 m below the water.
class Tangage : public engine::Behaviour {
 public:
  static constexpr float kDraught = 3.5f;

 private:
  void Frame() override;
};

class RotationEffect : public engine::Behaviour {
 public:
  enum RotationAxis { X, Y, Z };
  engine::Setting<RotationAxis> myAxis{this, "myAxis", X};
  engine::Setting<float> rotationSpeed{this, "rotationSpeed", 1};  // In degrees per second.

 private:
  void Started() override { newRot = object().LocalEuler(); }
  void Frame() override;
  engine::Vec3 newRot{0};
};

// The rotor of a wind turbine.
class Eolienne : public engine::Behaviour {
  void Frame() override;
};

class Arrow : public engine::Behaviour {
  void Frame() override;
};

// Hides the parked cars on the camera's side while it looks across the road at a moving car.
class CarsParked : public engine::Behaviour {
  void Frame() override;
  engine::Wired<engine::Object> leftSideCars{this, "leftSideCars", false};
  engine::Wired<engine::Object> rightSideCars{this, "rightSideCars", false};
  engine::Setting<float> threshold{this, "threshold", 0.9f};
};

class WalkForward : public engine::Behaviour {
 public:
  engine::Setting<bool> loopPosition{this, "loopPosition"};
  engine::Setting<int> loopDistance{this, "loopDistance", 20};

 private:
  void Started() override;
  void Frame() override;
  engine::Vec3 startPos{0};
};

// Traffic in the two lanes left of the strip. Once it has fallen behind the race, it reappears ahead.
class MoveForward : public engine::Behaviour {
 public:
  static constexpr float kLanes[2] = {-9.7f, -14.9f};

 private:
  void Started() override;
  void Frame() override;
  float RunnerZ() const { return target ? target->Position().z : 0; }
  void PlaceAhead();
  engine::Ref<engine::Object> target;
  float speed = 30;
  int farDistance = 100;
};

// Alternates between the two pictures of its material. The material is shared, so a scene needs only one.
class TV_Screen : public engine::Behaviour {
  void Started() override { Run(Alternate()); }
  engine::Sequence Alternate();
};

// A flip-book of meshes, one a frame. The last of the cache is never shown.
class AnimatedMesh : public engine::Behaviour {
 public:
  std::vector<std::shared_ptr<engine::Mesh>> meshCache;

 private:
  void Frame() override;
  size_t meshNumber = 0;
};

// Gives the first material of its renderer one of seven colours.
class GPU_Instancing_Color : public engine::Behaviour {
  void Started() override;
};

}  // namespace game
