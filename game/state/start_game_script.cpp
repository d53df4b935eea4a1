#include "engine/core/behaviour.h"
#include "engine/input/input.h"
#include "game/state/gms.h"
#include "game/state/loading_panel.h"

namespace game {
class StartGameScript : public engine::Behaviour {
 public:
  void Frame() override {
    if (!GMS::loading && (!engine::Input::Touches().empty() || engine::Input::KeyDown("Escape")))
      LoadingPanel::inst->StartLoadingPlayerHome();
  }
};
BEHAVIOUR(StartGameScript)
}  // namespace game
