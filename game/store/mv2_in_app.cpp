#include "game/store/mv2_in_app.h"

namespace game {
BEHAVIOUR(MV2InApp)
}  // namespace game
