#pragma once
#include <string>

#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {

// What the chief mechanic has to say about a tune or a build. One at a time: what comes while he speaks is
// dropped.
class TuneWarningPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TuneWarningPanel> inst;
  inline static bool dontShowAgain = false;  // in this visit

  void InfoMessage(int message);     // garage: about tuning the part 0..4
  void WarningMessage(int message);  // builder: 0..8
  void CloseWarning();
  void DontShowAgainButton();
};

}  // namespace game
