#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The lobby, where two players meet before a race and return to after it.
class LobbyScene : public engine::Behaviour {
 public:
  inline static engine::Ref<LobbyScene> inst;
  inline static std::string playerString, passwordString;  // The friend's name and the shared password.

  static std::string DistanceText(bool isQuarterMile);
  void SearchGameInputFieldEnd();  // The connect button of a private race.
  void CreateGameInputFieldEnd();
  void ChangeButtonState(bool isEmpty);
  void BackButton();

  void Created() override;
  void Frame() override;

 private:
  Wired<engine::Canvas> panels{this, "LobbyPanels"};
  Wired<engine::Rectangle> lanPanelRectTransform{this, "LanPanel"};
  Wired<engine::InputField> searchInputField{this, "searchInputField"},
      passwordInputField{this, "passwordInputField"};
  Wired<engine::Button> lanButton{this, "lanButton"};
  Wired<engine::Object> versus{this, "versus"}, sameDistanceNote{this, "sameDistanceNote"};
  Wired<engine::Animator> waitingPanel{this, "WaitingPanel"};
  Wired<engine::Text> waitingForChallenger{this, "waitingForChallenger"}, modeText{this, "lobbyModeText"},
      distanceText{this, "lobbyDistanceText"};

  Wired<engine::Image> lanImage{this, "lanButton"};
  Wired<engine::Text> acceptText{this, "lanButton"};

  float waitTime = 0;  // Seconds spent waiting for a challenger.
  bool waitDone = false, mvWatchAdOnlyOnce = false, waitTextOnlyOnce = false;
  bool missingString = true, lastButtonState = false;

  void ShowRace();
  void ShowWaiting(bool isShown);
  void OfferPoints();
};

}  // namespace game
