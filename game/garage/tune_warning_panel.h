#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/effect_manager.h"
#include "game/wired.h"

namespace game {

// The chief mechanic's messages about a tune or a build. A new message is dropped while one is open.
class TuneWarningPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TuneWarningPanel> inst;
  inline static bool dontShowAgain = false;  // in this visit

  void InfoMessage(int message);     // garage: about tuning the part 0..4
  void WarningMessage(int message);  // builder: 0..8
  void CloseWarning();
  void DontShowAgainButton();

  void Created() override;
  void Enabled() override;
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  Wired<engine::Rectangle> mainPanel{this, "mainPanel"};
  Wired<SimpleEffectManager> myEffectManager{
      this, "subPanel"};  // It unfolds the panel, which fades in with its width.
  Wired<engine::Text> nameText{this, "nameText"}, jobText{this, "jobText"}, tuneText{this, "tuneText"};
  Wired<engine::Object> dontShowAgainButton{this, "dontShowAgainButton"};

  void Open();
  void ToFront();
  engine::Sequence PlayOnce();
};

}  // namespace game
