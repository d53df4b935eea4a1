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
  inline static std::string playerString, passwordString;  // a private race: against whom, and their password

  void Search();  // the button of the private race
  void BackButton();

  void Created() override;
  void Frame() override;

 private:
  Wired<engine::Rectangle> lanPanel{this, "LanPanel"};
  Wired<engine::InputField> searchInputField{this, "searchInputField"},
      passwordInputField{this, "passwordInputField"};
  Wired<engine::Button> lanButton{this, "lanButton"};
  Wired<engine::Object> alone{this, "aloneCamera"}, versus{this, "versus"};
  Wired<engine::Text> waitingForChallenger{this, "waitingForChallenger"};

  float waitTime = 0;  // s, for a challenger
  bool hasOffered = false;

  std::string WaitingText() const;
  void OfferPoints();
};

}  // namespace game
