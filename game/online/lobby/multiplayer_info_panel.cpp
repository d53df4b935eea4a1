#include "game/online/lobby/multiplayer_info_panel.h"

#include <utility>

#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/presentation/panel_effects.h"
#include "game/state/gms.h"
#include "game/state/localizatron.h"
#include "platform/game_services.h"

namespace game {
BEHAVIOUR(MultiplayerInfoPanel, Press)

void MultiplayerInfoPanel::Display(const std::string& info, const std::string& buttonInfo,
                                   std::function<void()> buttonClbk, bool showbutton) {
  if (!inst) return;
  GameSounds::InfoSound();
  inst->infoText->text = info;
  inst->buttonText->text = buttonInfo;
  inst->action = std::move(buttonClbk);
  GMS::SetActiveSafe(inst->buttonPanel, showbutton);
  constexpr float kWithButton = 152, kWithout = 80;
  inst->mainPanel->rectangle->sizeDelta.y = showbutton ? kWithButton : kWithout;
  GMS::SetActiveSafe(inst->mainPanel, true);
}

void MultiplayerInfoPanel::CloseInfo() {
  if (inst) GMS::SetActiveSafe(inst->mainPanel, false);
}

// The notice closes first, because the action may open the next one.
void MultiplayerInfoPanel::Press() {
  CloseInfo();
  if (auto last = std::exchange(action, {})) last();
  GameSounds::EntrySound();
  buttonPanel->Get<OverScaleUIEffect>()->SetEnabled(true);
}

// The standings are shown during the pause. Without game services a notice offers to resume the search.
void MultiplayerInfoPanel::StopAutoConnect() {
  MyLobbyManager::dontWantToAutoConnect = true;
  auto& services = platform::GameServices::Get();
  if (!services.IsReady()) services.Start();
  if (services.IsReady() && InstantiatePanel::standingsPanel.Show()) return;
  Display(Tr("SearchPausedText"), Tr("ResumeSearchText"), MyLobbyManager::ResumeAutoConnect, true);
}

void MultiplayerInfoPanel::Frame() {
  if (!GMS::lobby && !GMS::race) return object().Destroy();
  object().Get<engine::Canvas>()->enabled = !InstantiatePanel::IsAPanelActive();
}

}  // namespace game
