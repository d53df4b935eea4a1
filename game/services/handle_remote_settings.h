#pragma once
#include "engine/core/behaviour.h"

namespace game {
// Brings what the game's makers have set into the state of the game.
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
