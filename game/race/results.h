#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// What a race brought, and the way back to the menus.
class Results : public engine::Behaviour {
 public:
  inline static engine::Ref<Results> inst;
  inline static bool skip = false;  // the cars have been shown: the panel comes
  bool isActive = false;

  void StartFunction();  // the race is decided
  void Skip();
  void Next();
  void SetWorldCanvasTime(bool playForComputer, bool isRightSide);  // the caption of the car on show
  void Retry();
  void Back();  // the back key

  void Created() override;
  void Frame() override;
  void Destroyed() override { skip = false; }

 private:
  engine::Wired<engine::Rectangle> mainPanel{this, "ResultsMainPanel"}, tabMenu{this, "ResultsTabMenu"};
  engine::Wired<engine::Image> banderolImage{this, "banderolImage"};
  engine::Wired<engine::Text> playerWinText{this, "playerWinText"}, recordTitle{this, "recordTitle"};
  engine::Wired<engine::Object> retryButton{this, "RetryButton"}, skipButton{this, "SkipResults"};

  void StopOpponent();
  void Fill();
  void Row(const std::string& name, const std::string& player, const std::string& computer, bool isBetter);
};

}  // namespace game
