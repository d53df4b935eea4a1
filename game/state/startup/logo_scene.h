#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"
#include "engine/ui/widgets.h"

namespace game {
// The first scene: it starts the platform's services one by one, tears the logo apart and loads the title.
// A service that doesn't answer in time is left behind.
class LogoScene : public engine::Behaviour {
 public:
  inline static engine::Ref<LogoScene> inst;
  engine::Wired<engine::Image> blackScreen{this, "blackScreen"};
  engine::Wired<engine::Dissolve> dissolveEffect{this, "dissolveEffect"};
  engine::Wired<engine::CanvasGroup> disclaimerCanvasGroup{this, "disclaimerCanvasGroup"};
  engine::WiredList<engine::Image> griffesMain{this, "griffesMain"},
      griffesSecondary{this, "griffesSecondary"}, griffesLast{this, "griffesLast"};
  engine::Wired<engine::SoundSource> paperTearSoundShort{this, "paperTearSoundShort"},
      paperTearSoundLong{this, "paperTearSoundLong"};
  engine::Setting<float> speed{this, "speed", 2.5f};  // How fast the claw marks fill, per second.

  void StartGame();                      // Loads the title, unless services are still starting.
  engine::Sequence StartEndCoroutine();  // The same after a moment.

  void Created() override;
  void Started() override;
  void Frame() override;
  void Disabled() override { inst = nullptr; }

 private:
  engine::Sequence LogoStartupSteps();
  engine::Sequence BringUpServices();
  engine::Sequence WaitForService(bool (*isReady)(), float limit = 5);
  void Tear(float dissolved, engine::SoundSource& sound);
  void Draw(const engine::WiredList<engine::Image>& marks) const;

  bool isUp = false;       // The services have had their time.
  bool readyToGo = false;  // The title is loading.
  bool startTimeOut = false, startFadeDisclaimer = false, startFade = false;
  bool startGriffesMain = false, startGriffesSecondary = false, startLastGriffes = false;
  float timeOut = 0;  // Seconds since the wait for the current service began.
  float alpha = 0;    // The opacity of the final fade to black.
  engine::Color blackScreenColor;
};
}  // namespace game
