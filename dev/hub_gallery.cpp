#include "engine/core/behaviour.h"
#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"
#include "game/career/main_menu.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/state/localizatron.h"
#include "game/state/startup/loading_panel.h"

namespace game {

// A way from the map to the test drive, for which the map has no place.
struct DrivePanel : engine::Behaviour {
  void GoGarage() { LoadingPanel::inst->StartLoadingTestDrive(); }
  void Frame() override { object().Get<engine::Animator>()->SetBool("Show", MainMenu::menuDrive); }
};
BEHAVIOUR(DrivePanel, GoGarage)

// Keeps its strip of buttons on screen and opens the hub below it.
class HubGallery : public engine::Behaviour {
 public:
  void OpenHub() {
    object().Persist();
    opener->SetActive(false);
    strip->SetActive(true);
    engine::Scenes::Load("PlayerHome");
  }
  void ShowHowToPlay() { howToPlay->SetBool("Show", !howToPlay->GetBool("Show")); }
  void ShowDrive() { MainMenu::menuDrive = !MainMenu::menuDrive; }

  // The notices that otherwise need a server, or a failure.
  void ShowUpdate(bool isRequired) {
    UpdatePanel::showObligatedText = isRequired;
    InstantiatePanel::InstantiateUpdatePanel();
  }
  void ShowConnection() { InstantiatePanel::InstantiateConnectionPanel(); }
  void ShowNoService() { InstantiatePanel::InstantiateNoMultiplayerAvailablePanel(); }
  void ShowMessage(const std::string& key) {
    InstantiatePanel::InstantiateInformationPanel(Tr(key), Tr("DontShowAgainText"), 1);
  }

 private:
  engine::Wired<engine::Object> opener{this, "GalleryOpener"}, strip{this, "GalleryStrip"};
  engine::Wired<engine::Animator> howToPlay{this, "HowToPlayPanel"};
};
BEHAVIOUR(HubGallery, OpenHub, ShowHowToPlay, ShowDrive, ShowUpdate, ShowConnection, ShowNoService,
          ShowMessage)

}  // namespace game
