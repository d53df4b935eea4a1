#include "game/hub/shared/instantiate_panel.h"

#include "engine/ui/widgets.h"
#include "game/hub/shared/notices.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"
#include "platform/screens/screen.h"

namespace game {
using engine::Object;
BEHAVIOUR(InstantiatePanel)

struct InstantiateLobbyManager : engine::Behaviour {
  void Created() override { InstantiatePanel::InstantiateLobbyManager(); }
};
BEHAVIOUR(InstantiateLobbyManager)

namespace {
[[maybe_unused]] const bool joins = [] {
  platform::Screen::opened = [](Object& canvas) {
    InstantiatePanel::servicePanel.Join(canvas);
    for (auto& button : canvas.GetAllInChildren<engine::Button>())
      button->clicked.Add(GameSounds::EntrySound);
  };
  return true;
}();
}  // namespace

const std::vector<Popup*>& InstantiatePanel::All() {
#define MV_ADDRESS(Name, popup, ...) &popup,
#define MV_MAP_ADDRESS(Name, popup, ...) &InstantiateMainMenuPanel::popup,
  static const std::vector<Popup*> all{MV_POPUPS(MV_ADDRESS) MV_MAP_POPUPS(MV_MAP_ADDRESS) &
                                       informationPanel};
  return all;
}

bool InstantiateMainMenuPanel::IsAPanelActive() {
  return tournamentForfeitPanel.IsActive() || newChallengerPanel.IsActive() || hpPanel.IsActive();
}

// In a race or test drive the box goes on the pause canvas, so that it can cover the share panel.
static void ShowMessage(const std::string& message, int buttons, const std::string& secondButton,
                        int action) {
  auto& popup = InstantiatePanel::informationPanel;
  auto place = Popup::Place(GMS::race || GMS::drive || GMS::pause);
  popup.Show(place);
  if (!popup) return;
  popup->SetParent(place.Get());
  InformationPanel::inst->ShowInformation(message, buttons, secondButton, action);
}

void InstantiatePanel::InstantiateInformationPanel(const std::string& message, int numberOfButtons) {
  ShowMessage(message, numberOfButtons, "", 0);
}

void InstantiatePanel::InstantiateInformationPanel(const std::string& message,
                                                   const std::string& secondButtonText,
                                                   int cancelButtonActionNumber) {
  ShowMessage(message, 2, secondButtonText, cancelButtonActionNumber);
}

void InstantiatePanel::Started() {
  if (!GMS::race) return;
  if (!GMS::isMultiPlayer) return InstantiateCluster();
  InstantiateMultiplayerWaitPanel();
  InstantiateResultsMultiplayerPanel(Object::FindByName("CanvasResults"));
  InstantiateMultiplayerCluster();
}
}  // namespace game
