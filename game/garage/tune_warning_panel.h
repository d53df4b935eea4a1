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
  inline static bool dontShowAgain = false;  // It holds for this visit.

  // The numbers of the warnings' texts, but for the last one.
  enum Warning {
    kAsFarAsItGoes,
    kStartIsPeak,
    kPeakIsStart,
    kTooNarrow,
    kEndIsPeak,
    kNoMoreGear,
    kPeakIsEnd,
    kNoMoreAcceleration,
    kEngineIntroduction
  };
  void InfoMessage(int message);     // In the garage: explains the tuning of part 0..4.
  void WarningMessage(int message);  // In the builder.
  void CloseWarning();
  void DontShowAgainButton();

  void Created() override;
  void Enabled() override;
  void Started() override;
  void Frame() override;
  void Disabled() override;

 private:
  Wired<engine::Rectangle> mainPanel{this, "mainPanel"};
  // It unfolds the sub panel, whose width is the opacity of the message.
  Wired<SimpleEffectManager> myEffectManager{this, "subPanel"};
  Wired<engine::Text> nameText{this, "nameText"}, jobText{this, "jobText"}, tuneText{this, "tuneText"};
  Wired<engine::Object> dontShowAgainButton{this, "dontShowAgainButton"};

  void Open();
  void ToFront();
  engine::Sequence PlayOnce();
};

}  // namespace game
