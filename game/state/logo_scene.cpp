#include "engine/core/behaviour.h"
#include "game/state/loading_panel.h"

namespace game {
class LogoScene : public engine::Behaviour {
 public:
  void Frame() override { LoadingPanel::inst->StartLoadingStartGame(); }
};
BEHAVIOUR(LogoScene)
}  // namespace game
