#include "game/presentation/instantiate_particles.h"

#include "engine/graphics/particles.h"
#include "engine/scene/templates.h"

namespace game {
BEHAVIOUR(InstantiateParticles)

using engine::Particles;

void InstantiateParticles::Started() {
  if (auto made = engine::Templates::Create("Particles/ShiftParticles", &object()))
    shiftParticles = made->Get<Particles>();
}

void InstantiateParticles::InstantiateShiftParticles(const engine::Object& at, engine::Color color) {
  if (!inst || !inst->shiftParticles) return;
  auto& effect = *inst->shiftParticles;
  effect.object().SetPosition(engine::Vec3(Particles::OnCanvas(at)[3]));
  effect.color = color;
  for (auto& part : effect.object().GetAllInChildren<Particles>()) part->color = color.Alpha(part->color.a);
  effect.Play();
}

}  // namespace game
