#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// The lobby, where two players meet before a race and return to after it.
class LobbyScene : public engine::Behaviour {
 public:
  inline static engine::Ref<LobbyScene> inst;
  inline static std::string playerString, passwordString;  // a private race: against whom, and their password

  void Search();  // the button of the private race, and of who had stopped the search
  void BackButton();

  void Created() override;
  void Frame() override;

 private:
  template <class T>
  using Wired = engine::Wired<T>;
  Wired<engine::Rectangle> lanPanel{this, "LanPanel"};
  Wired<engine::InputField> searchInputField{this, "searchInputField"},
      passwordInputField{this, "passwordInputField"};
  Wired<engine::Button> lanButton{this, "lanButton"};
  Wired<engine::Object> connectButton{this, "connectButton"}, alone{this, "aloneCamera"},
      versus{this, "versus"};
  Wired<engine::Text> waitingForChallenger{this, "waitingForChallenger"};

  std::string WaitingText() const;
};

}  // namespace game
