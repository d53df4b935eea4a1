#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Animates all the people of its object's mesh; content/shaders/people.glsl has the poses. They stand still
// while it is disabled.
class CrowdAnimator : public engine::Behaviour {
 public:
  void Play(std::string_view clip);  // A clip lasts some seconds and isn't interrupted.
  bool IsPlaying() const { return timeLeft > 0; }
  // "SittingCheering" starts a cheer with the values 0 to 3, "StandingCheering" with 0 to 5.
  void SetInteger(std::string_view parameter, int value);
  float clock = 0;

 private:
  void Frame() override;
  int pose = 0;
  float timeLeft = 0;
};

// Makes the block of a crowd above it cheer now and then, as long as it is in view and near the player's car.
class CrowdCheer : public engine::Behaviour {
 protected:
  explicit CrowdCheer(const char* parameter) : parameter(parameter) {}

 private:
  void Started() override;
  void Frame() override;
  const char* const parameter;
  engine::Ref<CrowdAnimator> anim;
  engine::Vec3 halfSize{0};
  bool onlyOnce = true;  // A cheer value is set and has to be cleared.
};

class CrowdSittingCheer : public CrowdCheer {
 public:
  static constexpr const char* sittingCheering = "SittingCheering";
  CrowdSittingCheer() : CrowdCheer(sittingCheering) {}
};

class CrowdStandingCheer : public CrowdCheer {
 public:
  static constexpr const char* standingCheering = "StandingCheering";
  CrowdStandingCheer() : CrowdCheer(standingCheering) {}
};

// A few fans who play one random clip after another.
class Audience : public engine::Behaviour {
  void PhysicsStep() override;
};

}  // namespace game
