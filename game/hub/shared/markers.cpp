// Behaviours that do nothing; they only mark an object in a scene file.
#include "engine/core/behaviour.h"

namespace game {

struct CarsHomePanel : engine::Behaviour {};
struct RaceDiscovered : engine::Behaviour {};
struct StoreDiscovered : engine::Behaviour {};
struct RaycastPaddingHelper : engine::Behaviour {};
BEHAVIOUR(CarsHomePanel)
BEHAVIOUR(RaceDiscovered)
BEHAVIOUR(StoreDiscovered)
BEHAVIOUR(RaycastPaddingHelper)

}  // namespace game
