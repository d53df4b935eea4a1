#pragma once
#include "engine/ui/style.h"
#include "engine/ui/widgets.h"
#include "game/online/entity_event_listener.h"
#include "game/wired.h"

namespace game {

// A player's card in the lobby. The host owns both cards, and each player controls his own: it sends his data
// to the host and has the button that says he is ready.
class MyLobbyNetPlayer : public EntityEventListener<LobbyPlayerInfoState> {
 public:
  inline static bool ready = false;           // This device's player has pressed his button.
  const NetConnection* connection = nullptr;  // The host sets it on the challenger's card.
  bool isBeingRemoved = false;                // The host has sent this challenger away.

  void SetupPlayer();
  void SetupOtherPlayer();
  void ResetClientForServer();
  void RemovePlayer();
  void SceneLoaded(const std::string& scene);

  void OnReadyClicked();
  void OnRemovePlayerClick();
  void OpenRefillPanel();
  void ToggleCarSpec();

  void Refreshed() override;
  void LateFrame() override;

  using NetEventListener::OnEvent;
  void Attached() override;
  void SimulateController() override;
  void ControlGained() override;
  void ExecuteCommand(const LobbyCommand& command) override;
  void OnEvent(const LobbyPlayerKick& event) override;

 private:
  using Text = engine::Text;
  Wired<engine::Object> content{this, "CardContent"}, carSpec{this, "CarSpec"},
      removeButton{this, "removeButton"}, maintenanceNeededPanel{this, "maintenanceNeededPanel"};
  Wired<Text> playerName{this, "playerName"}, playerProfileName{this, "cardProfileName"},
      carsTitleText{this, "carsTitleText"}, pointsValueText{this, "pointsValueText"},
      potentialValueText{this, "cardPotentialText"}, timeTitleText{this, "timeTitleText"},
      timeValueText{this, "timeValueText"}, timeMileTitleText{this, "timeMileTitleText"},
      timeMileValueText{this, "timeMileValueText"}, readyButtonText{this, "readyButton"};
  Wired<engine::Image> potentialFillImage{this, "potentialFillImage"}, readyImage{this, "readyButton"};
  Wired<engine::Button> readyButton{this, "readyButton"}, maintenanceButton{this, "maintenanceButton"};
  static constexpr engine::StyleColor readyColor{"ink"}, readyColorButton{"green"};
  static constexpr std::array readyButtonSprite{"surface", "solid"};  // for "...", and for GO and READY
  bool onlyOnce = true;                                               // A command is due.

  static float CarTimeRecords(int car, bool quarterMile);
  static float CarTrapSpeedRecord(int car, bool quarterMile);
  void OnClientReady(bool readyState);
  void ShowReady(bool readyState);
  void Spec();
};

}  // namespace game
