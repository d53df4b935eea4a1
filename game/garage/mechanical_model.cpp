#include "game/garage/mechanical_model.h"

namespace game {
BEHAVIOUR(MechanicalModel)

void MechanicalModel::ShowHideMechanicalModel() {}
void MechanicalModel::XRay() {}
void MechanicalModel::ParticleTarget() {}

}  // namespace game
