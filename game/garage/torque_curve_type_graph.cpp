#include "game/garage/torque_curve_type_graph.h"

namespace game {
BEHAVIOUR(TorqueCurveTypeGraph)

void TorqueCurveTypeGraph::RefreshTraduction() {}

}  // namespace game
