#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/online/schema/events.h"
#include "game/online/schema/states.h"
#include "game/wired.h"

namespace game {

// The card of a player in the lobby. The player controls his own: it sends his data to the host and has the
// button that says he is ready.
class MyLobbyNetPlayer : public engine::Behaviour {
 public:
  inline static bool ready = false;                 // The player has pressed his button.
  inline static bool onlyOnce = true;               // A command is due.
  inline static bool isRemovingChallenger = false;  // The host has sent him away.
  engine::Setting<bool> isOwn{this, "isOwn"};

  void OnReadyClicked();
  void OnRemovePlayerClick();
  void OpenRefillPanel();
  void ToggleCarSpec();
  static void OnEvent(const LobbyPlayerKick& event);

  void Created() override;
  void Frame() override;

 private:
  using Text = engine::Text;
  Wired<engine::Object> content{this, "CardContent"}, carSpec{this, "CarSpec"},
      removeButton{this, "removeButton"};
  Wired<Text> playerName{this, "playerName"}, playerProfileName{this, "cardProfileName"},
      carsTitleText{this, "carsTitleText"}, pointsValueText{this, "pointsValueText"},
      potentialValueText{this, "cardPotentialText"}, timeTitleText{this, "timeTitleText"},
      timeValueText{this, "timeValueText"}, timeMileTitleText{this, "timeMileTitleText"},
      timeMileValueText{this, "timeMileValueText"}, readyButtonText{this, "readyButton"};
  Wired<engine::Image> potentialFillImage{this, "potentialFillImage"}, readyImage{this, "readyButton"};
  Wired<engine::Button> readyButton{this, "readyButton"}, maintenanceButton{this, "maintenanceButton"};
  LobbyPlayerInfoState shown;
  std::string sentName;

  void SetupPlayer();
  void SetupOtherPlayer();
  void SimulateController();
  void OnClientReady(bool readyState);
  void Spec();
};

}  // namespace game
