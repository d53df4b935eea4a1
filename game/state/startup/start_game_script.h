#pragma once
#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"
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
  static const engine::Curve lightCurve, glowCurve;  // The fire's flicker and a part's glow over a second.
  engine::Wired<engine::SoundSource> introSound{this, "introSound"}, partSound{this, "partSound"},
      burningSound{this, "burningSound"};

  void PlayPartSound();   // Plays at most twice a second.
  void EnableCarGroup();  // Hides the loose parts and their effects.

  void Created() override;
  void Started() override;
  void Frame() override;
  void Disabled() override { inst = nullptr; }

 private:
  template <class T>
  using Wired = engine::Wired<T>;
  using Object = engine::Object;
  using Rectangle = engine::Rectangle;
  using Text = engine::Text;
  Wired<engine::CameraRig> brain{this, "MainCameraRig"};
  Wired<engine::Camera> guiCamera{this, "guiCamera"};
  Wired<engine::Image> bckgImage{this, "bckgImage"}, finalImage{this, "finalImage"};
  Wired<engine::MeshRenderer> fireImage{this, "fireImage"};
  Wired<engine::Light> pointLight{this, "pointLight"};
  Wired<engine::Particles> powerAuraParticle{this, "powerAuraParticle"},
      sparksParticle{this, "sparksParticle"};
  Wired<engine::Light> lightFlashing1{this, "lightFlashing1"}, lightFlashing2{this, "lightFlashing2"};
  Wired<Object> oniExploded{this, "Parts"}, touchText{this, "touchText"};
  Wired<Object> target{this, "target"}, targetFinishPos{this, "targetFinishPos"};
  Wired<Text> miroTitleText{this, "miroTitleText"}, vaneTitleText{this, "vaneTitleText"},
      iiTitleText{this, "iiTitleText"}, finalMiroTitleText{this, "finalMiroTitleText"},
      finalVaneTitleText{this, "finalVaneTitleText"};
  Wired<Rectangle> miroTitleTextStartPosition{this, "miroTitleTextStartPosition"},
      vaneTitleTextStartPosition{this, "vaneTitleTextStartPosition"},
      miroTitleTextEndPosition{this, "miroTitleTextEndPosition"},
      vaneTitleTextEndPosition{this, "vaneTitleTextEndPosition"},
      iiTitleTextEndPosition{this, "iiTitleTextEndPosition"};
  engine::WiredList<Object> flares{this, "finalFlare"};

  bool startGame = false;  // The player has touched the screen.
  bool moveTarget = false, showBckg = false, stopEverything = false;
  bool startTitleConversion = false, endTitleConversion = false;
  float time = 0, flareTime = 0;  // Seconds of the fire's cycle, and how far the flares are open.
  engine::Vec3 flareScale{0};
  std::shared_ptr<engine::Material> myMat;  // It shows the letters through the heat haze.

  void MakeRenderTexture();
  void SetHeatHaze(float distortion, float smoke);
  void StopAura();
  void FlashLights();
  void Leave();
  void Animate();
  void Burn();
  void OpenFlares();
  engine::Sequence Title();
  engine::Sequence Whooshes();
  engine::Sequence Shakes();
};
}  // namespace game
