#include "game/state/screens.h"

namespace game {
using engine::Curve;

const Curve Screens::scaleCurve = Curve::Smooth({{0, 0}, {0.7f, 1.06f}, {1, 1}});
const Curve Screens::overScaleCurve = Curve::Smooth({{0, 1}, {0.4f, 1.18f}, {1, 1}});
const Curve Screens::panelUIEffectCurve({{0, 0, 0, 0}, {0.3f, 0.25f, 0, 0}, {1, 0, 0, 0}});
const Curve Screens::raceCurve({{0, 0.88f, 0, 0}, {1, 1, 0, 0}});
const Curve Screens::cameraBlendCurve({{0, 0, 0, 0}, {1, 1, 0, 0}});
const Curve Screens::soundRollOffCurve({{0, 1, -2.5f, -2.5f}, {1, 0, 0, 0}});
}  // namespace game
