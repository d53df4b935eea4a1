#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/wired.h"

namespace game {

// The card of a player in the lobby; his own has the button that says he is ready.
class MyLobbyNetPlayer : public engine::Behaviour {
 public:
  engine::Setting<bool> isOwn{this, "isOwn"};

  void OnReadyClicked();
  void OnRemovePlayerClick();  // the host shows his guest out
  void Started() override;
  void Frame() override;

 private:
  using Text = engine::Text;
  Wired<engine::Object> content{this, "CardContent"};
  Wired<Text> playerName{this, "playerName"}, playerProfileName{this, "cardProfileName"},
      carsTitleText{this, "carsTitleText"}, pointsValueText{this, "pointsValueText"},
      cardPotentialText{this, "cardPotentialText"}, timeTitleText{this, "timeTitleText"},
      timeValueText{this, "timeValueText"}, timeMileTitleText{this, "timeMileTitleText"},
      timeMileValueText{this, "timeMileValueText"};
  Wired<engine::Image> potentialFillImage{this, "potentialFillImage"};
  Wired<engine::Button> readyButton{this, "readyButton"}, removeButton{this, "removeButton"};
  Wired<Text> readyButtonText{this, "readyButton"};
  Wired<engine::Image> readyImage{this, "readyButton"};
  int shown = -1;

  void Spec();
};

}  // namespace game
