#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderables.h"
#include "engine/graphics/rig.h"
#include "engine/sound/sound.h"
#include "engine/ui/widgets.h"

namespace game {
// The title: once the car is whole a fire flares up behind it and the name arrives. A touch leads to the hub.
class StartGameScript : public engine::Behaviour {
 public:
  inline static engine::Ref<StartGameScript> inst;
  engine::Wired<engine::SoundSource> introSound{this, "introSound"}, partSound{this, "partSound"},
      burningSound{this, "burningSound"};
  engine::Wired<engine::MeshRenderer> fireImage{this, "fireImage"};
  engine::Wired<engine::Light> pointLight{this, "pointLight"};
  engine::Wired<engine::Particles> sparksParticle{this, "sparksParticle"};
  engine::Wired<engine::VirtualCamera> finalCamera{this, "finalCamera"};
  engine::Wired<engine::Animator> miroTitleText{this, "miroTitleText"}, vaneTitleText{this, "vaneTitleText"},
      iiTitleText{this, "iiTitleText"};
  engine::Wired<engine::Object> titleGlow{this, "titleGlow"}, touchText{this, "touchText"};
  engine::WiredList<engine::Object> flares{this, "finalFlare"};

  void PlayPartSound();  // not more often than twice a second

  void Created() override { inst = this; }
  void Started() override;
  void Frame() override;
  void Disabled() override { inst = nullptr; }

 private:
  void Leave();
  void Burn();
  void OpenFlares();
  engine::Sequence Title();
  engine::Sequence ShakeCamera();

  bool startGame = false;  // the player has touched the screen
  bool isBurning = false, hasName = false;
  float heat = 0;  // 0..1 while the fire catches
  float flareTime = 0;
};
}  // namespace game
