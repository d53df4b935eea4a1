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
  inline static std::string playerString, passwordString;  // the friend of a private race, and their password

  static std::string DistanceText(bool isQuarterMile);
  void SearchGameInputFieldEnd();  // the button of the private race
  void BackButton();

  void Created() override;
  void Frame() override;

 private:
  Wired<engine::Canvas> panels{this, "LobbyPanels"};
  Wired<engine::Rectangle> lanPanelRectTransform{this, "LanPanel"};
  Wired<engine::InputField> searchInputField{this, "searchInputField"},
      passwordInputField{this, "passwordInputField"};
  Wired<engine::Button> lanButton{this, "lanButton"}, backButton{this, "backButton"},
      cameraButton{this, "CameraCheck"};
  Wired<engine::Object> versus{this, "versus"}, waitingPanel{this, "WaitingPanel"},
      sameDistanceNote{this, "sameDistanceNote"};
  Wired<engine::Text> waitingForChallenger{this, "waitingForChallenger"}, modeText{this, "lobbyModeText"},
      distanceText{this, "lobbyDistanceText"};

  float waitTime = 0;  // s, for a challenger
  bool mvWatchAdOnlyOnce = false;

  void ShowRace();
  static std::string WaitingText();
  void OfferPoints();
  void Escape();
};

}  // namespace game
