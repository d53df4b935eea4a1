#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Animates all the people of its object's mesh; content/shaders/people.glsl has the poses. They stand still
// while it is disabled.
class CrowdAnimator : public engine::Behaviour {
 public:
  enum Pose { kIdle, kApplause, kHighApplause, kArmsUp, kWave, kJump, kFists };
  void Play(Pose newPose);  // for some seconds; then they rest again
  bool IsPlaying() const { return timeLeft > 0; }
  Pose pose = kIdle;
  float clock = 0;

 private:
  void Frame() override;
  float timeLeft = 0;
};

// Makes the block of a crowd above it cheer now and then, as long as it is in view and near the player's car.
class CrowdCheer : public engine::Behaviour {
 protected:
  explicit CrowdCheer(int cheers) : cheers(cheers) {}

 private:
  void Started() override;
  void Frame() override;
  const int cheers;
  engine::Ref<CrowdAnimator> anim;
  engine::Vec3 halfSize{0};
};

class CrowdSittingCheer : public CrowdCheer {
 public:
  CrowdSittingCheer() : CrowdCheer(4) {}
};

class CrowdStandingCheer : public CrowdCheer {
 public:
  CrowdStandingCheer() : CrowdCheer(6) {}
};

// A few fans who play one random clip after another.
class Audience : public engine::Behaviour {
  void PhysicsStep() override;
};

}  // namespace game
