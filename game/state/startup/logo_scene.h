#pragma once
#include "engine/core/behaviour.h"
#include "engine/sound/sound.h"
#include "engine/ui/widgets.h"

namespace game {
// The first scene: the world outside the game is brought up, service by service, then the logo is torn apart
// and the title follows. What doesn't answer is left behind after its time.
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
  engine::Setting<float> speed{this, "speed", 2.5f};  // of the claw marks

  void StartGame();                      // at once, as soon as everything is up
  engine::Sequence StartEndCoroutine();  // The same after a moment.

  void Created() override;
  void Started() override;
  void Frame() override;
  void Disabled() override { inst = nullptr; }

 private:
  engine::Sequence LogoStartupSteps();
  engine::Sequence BringUpServices();
  engine::Sequence Claw(engine::WiredList<engine::Image>& marks, float dissolved, bool last);
  bool isUp = false;  // the services have had their time
  bool startFadeDisclaimer = false;
  bool startFade = false;             // to black, then the title
  std::vector<engine::Image*> claws;  // being drawn
};
}  // namespace game
