#include "game/online/multiplayer_info_panel.h"

#include <utility>

#include "game/hub/shared/instantiate_panel.h"
#include "game/online/my_lobby_manager.h"
#include "game/presentation/game_sounds.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(MultiplayerInfoPanel, Press)

void MultiplayerInfoPanel::Display(const std::string& info, const std::string& button,
                                   std::function<void()> newAction, bool hasButton) {
  infoText->text = info;
  buttonText->text = button;
  action = std::move(newAction);
  GMS::SetActiveSafe(buttonPanel, hasButton);
  constexpr float kWithButton = 152, kWithout = 80;
  mainPanel->rectangle->sizeDelta.y = hasButton ? kWithButton : kWithout;
  GMS::SetActiveSafe(mainPanel, true);
}

void MultiplayerInfoPanel::CloseInfo() {
  if (inst) GMS::SetActiveSafe(inst->mainPanel, false);
}

void MultiplayerInfoPanel::Press() {
  GameSounds::EntrySound();
  CloseInfo();
  if (auto last = std::exchange(action, {})) last();
}

// Who waits looks at the standings meanwhile.
void MultiplayerInfoPanel::StopAutoConnect() {
  MyLobbyManager::dontWantToAutoConnect = InstantiatePanel::standingsPanel.Show();
}

void MultiplayerInfoPanel::Frame() {
  if (!GMS::lobby && !GMS::race) object().Destroy();
}

}  // namespace game
