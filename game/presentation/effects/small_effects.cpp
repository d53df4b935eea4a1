#include <cmath>

#include "engine/core/behaviour.h"
#include "engine/core/clock.h"
#include "engine/graphics/particles.h"
#include "engine/scene/templates.h"
#include "engine/ui/widgets.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/instantiate_particles.h"
#include "game/state/gms.h"

// Small effects that scene files put on images and panels.
namespace game {
namespace {
using engine::Clock, engine::Vec3;

// Shows one frame after another of an image with the material "flipbook".
class Safe_Flipbook : public engine::Behaviour {
  void Created() override { mat = object().Get<engine::Image>()->material; }
  void Enabled() override { Show(0); }
  void Disabled() override { Show(0); }
  void Frame() override { Show(flipbookIndex + framesPerSecond * Clock::deltaTime); }
  void Show(float index) {
    if (mat) mat->floats["_SpriteIndex"] = flipbookIndex = std::fmod(index, mat->floats["_Frames"]);
  }
  engine::Setting<float> framesPerSecond{this, "framesPerSecond", 12};
  float flipbookIndex = 0;
  std::shared_ptr<engine::Material> mat;
};
BEHAVIOUR(Safe_Flipbook)

// Now and then pans the texture of an image with the material "panner" by its whole width.
class Sprite_Panner : public engine::Behaviour {
 public:
  void ResetAnimation() {
    if (std::exchange(startAnimation, false)) currentLerpTime = 0;
  }

 private:
  void Started() override {
    auto image = object().Get<engine::Image>();
    image->material = mat = image->material->Copy();
  }
  void Frame() override {
    float intervalNormalized = engine::Lerp(1.f, 1000.f, interval);
    float speedNormalized = engine::Lerp(0.f, 10.f, speed);
    if (Clock::frameCount % long(intervalNormalized) == 0) ResetAnimation();
    if (startAnimation) return;
    currentLerpTime += Clock::deltaTime * speedNormalized;
    if (currentLerpTime > lerpTime) currentLerpTime = lerpTime, startAnimation = true;
    mat->floats["_Speed"] = currentLerpTime / lerpTime;
  }
  void Quitting() override {
    if (mat) mat->floats["_Speed"] = 0.5f;
  }
  engine::Setting<float> interval{this, "interval", 0.1f}, speed{this, "speed", 0.1f};
  bool startAnimation = true;  // True while no pass is running.
  float lerpTime = 1, currentLerpTime = 0;
  std::shared_ptr<engine::Material> mat;
};
BEHAVIOUR(Sprite_Panner, ResetAnimation)

// Pops its object in whenever it is shown.
class ScaleEffect : public engine::Behaviour {
  void Enabled() override { animate = true, time = 0, object().localScale = Vec3(0); }
  void Frame() override {
    if (!animate) return;
    time = std::min(time + Clock::deltaTime, 1.f);
    animate = time < 1;
    auto& scale = object().localScale;
    scale = engine::Lerp(scale, Vec3(GMS::scaleCurve.Evaluate(time)), 36 * Clock::deltaTime);
  }
  bool animate = true;
  float time = 0;
};
BEHAVIOUR(ScaleEffect)

// A flare that stretches into a line and is gone after a second.
class MyFlareAnimation : public engine::Behaviour {
  void Enabled() override { object().localScale = Vec3(0); }
  void Frame() override {
    time += Clock::deltaTime;
    object().localScale = {12 * time, 1 - time, 1};
    if (time > 1) object().SetActive(false);
  }
  float time = 0;
};
BEHAVIOUR(MyFlareAnimation)

// Calls handlers, written as on a button, some time into the animation with which its object appears:
//   behaviour="AnimatorsEffect AnimationEvent" eventTime="0.2" call="PlaySound; PlayParticles"
class AnimationEvent : public engine::Behaviour {
  void Enabled() override { Run(Call()); }
  engine::Sequence Call() {
    co_await engine::Seconds(eventTime);
    engine::Elements::Handler(object(), call)({});
  }
  engine::Setting<float> eventTime{this, "eventTime"};
  engine::Setting<std::string> call{this, "call"};
};
BEHAVIOUR(AnimationEvent)

class AnimatorsEffect : public engine::Behaviour {
 public:
  void PlaySound() { GameSounds::PlayerFinishSound(); }
  void PlayParticles() { InstantiateParticles::inst->InstantiateStarParticles(object()); }
};
BEHAVIOUR(AnimatorsEffect, PlaySound, PlayParticles)

class ActivateParticles : public engine::Behaviour {
 public:
  void StartParticles() {
    for (auto& particles : parties) particles->Play();
  }
  void StopParticles() {
    for (auto& particles : parties) particles->Stop();
  }

 private:
  engine::WiredList<engine::Particles> parties{this, "parties"};
};
BEHAVIOUR(ActivateParticles, StartParticles, StopParticles)

}  // namespace
}  // namespace game
