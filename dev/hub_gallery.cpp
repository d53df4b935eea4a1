#include "engine/core/behaviour.h"
#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/hub/shared/notices.h"
#include "game/state/localizatron.h"

namespace game {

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
BEHAVIOUR(HubGallery, OpenHub, ShowHowToPlay, ShowUpdate, ShowConnection, ShowNoService, ShowMessage)

}  // namespace game
