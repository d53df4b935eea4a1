#include "game/presentation/quality/quality_settings.h"

#include "engine/core/log.h"
#include "engine/graphics/renderer.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(Quality_Settings)

using engine::Log, engine::Object, engine::Renderer;

void Quality_Settings::Enabled() {
  inst = this;
  if (GMS::isInDevelopment && !GMS::inst->useAdaptiveQualityInDevelopment) return;
  SetQuality(GMS::QualityInForce());
  if (crowd.empty()) crowd = Object::FindAllByTag("Crowd");
  for (auto& people : crowd) GMS::SetActiveSafe(people, GMS::detailQualityLevel >= kCrowdDetail);
  if (auto camera = Object::FindByName("Main Camera"))
    camera->Get<engine::Camera>()->flares = GMS::detailQualityLevel >= kFlareDetail;
}

void Quality_Settings::SetQuality(int quality) {
  if (quality == 0 || quality == 1) SetDiffuse();
  if (quality == 2) SetBumpDiffuse();
  if (quality == 3) SetStandard();
  Log::Info("set quality " + std::to_string(quality));
}

void Quality_Settings::SetDiffuse() {
  Renderer::SetShaderTier(Renderer::kDiffuse);
  Log::Info("set diffuse shaders");
}

void Quality_Settings::SetBumpDiffuse() {
  Renderer::SetShaderTier(Renderer::kBump);
  Log::Info("set bump diffuse shaders");
}

void Quality_Settings::SetStandard() {
  Renderer::SetShaderTier(Renderer::kStandard);
  Log::Info("set standard shaders");
}

}  // namespace game
