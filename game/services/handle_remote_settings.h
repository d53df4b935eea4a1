#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Copies the remote settings into the game state after every fetch.
class HandleRemoteSettings : public engine::Behaviour {
 public:
  void Created() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  static void RemoteSettingsUpdateCompleted(bool wasUpdatedFromServer, bool settingsChanged,
                                            int serverResponse);
};
}  // namespace game
