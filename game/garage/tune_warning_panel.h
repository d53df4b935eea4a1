#pragma once
#include "engine/core/behaviour.h"

namespace game {

// What the chief mechanic has to say about a build.
class TuneWarningPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TuneWarningPanel> inst;
  inline static bool dontShowAgain = false;
  void WarningMessage(int message) {}
};

}  // namespace game
