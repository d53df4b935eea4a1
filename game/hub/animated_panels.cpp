// Panels whose animator follows one condition: <group appear="fade" behaviour="TransmissionHomePanel"/>
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/settings_panel.h"
#include "game/hub/shared/black_screen.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {

class AnimatedPanel : public engine::Behaviour {
 public:
  void Created() override { anim = object().Get<engine::Animator>(); }

 protected:
  void Show(bool isShown) { anim->SetBool("Show", isShown); }
  void ShowAfterFade(bool isShown) {
    if (BlackScreen::isFinish) Show(isShown);
  }

 private:
  engine::Ref<engine::Animator> anim;
};

// Shows only while the scene fades in.
struct MainPanel : AnimatedPanel {
  void Frame() override { Show(!BlackScreen::isFinish); }
};
BEHAVIOUR(MainPanel)

// What darkens the picture behind panels goes with them, so that a photo is seen as it will be taken.
struct Scrims : AnimatedPanel {
  void Frame() override { Show(!GMS::cameraCheck); }
};
BEHAVIOUR(Scrims)

struct PlayerHomeSubPanel : AnimatedPanel {
  void Frame() override { Show(!GMS::displayStats); }
};
BEHAVIOUR(PlayerHomeSubPanel)

struct TransmissionHomePanel : AnimatedPanel {
  void Started() override { Show(true); }
  void Frame() override { ShowAfterFade(!GMS::cameraCheck); }
};
BEHAVIOUR(TransmissionHomePanel)

struct TransmissionNotePanel : AnimatedPanel {
  void CloseTransmissionNote() {
    GameSounds::EntrySound();
    InstantiatePanel::transmissionNotePanel.Hide();
  }
  void Frame() override { ShowAfterFade(GMS::openTransmission && !GMS::cameraCheck); }
};
BEHAVIOUR(TransmissionNotePanel, CloseTransmissionNote)

struct SettingsSubPanel : AnimatedPanel {
  void Started() override { Show(true); }
  void Frame() override { ShowAfterFade(SettingsPanel::settings); }
};
BEHAVIOUR(SettingsSubPanel)

struct LeaderBoardsPanel : AnimatedPanel {
  void Frame() override { ShowAfterFade(true); }
};
BEHAVIOUR(LeaderBoardsPanel)

struct HelperScenarioPanel : AnimatedPanel {
  void Frame() override { Show(GMS::openHelperScenario); }
};
BEHAVIOUR(HelperScenarioPanel)

// Whoever opens this one plays its animator.
struct HowToPlayPanel : AnimatedPanel {};
BEHAVIOUR(HowToPlayPanel)

}  // namespace game
