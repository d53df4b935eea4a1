#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Gives its scene the shaders, the crowd and the lens flares that the quality and detail levels allow.
class Quality_Settings : public engine::Behaviour {
 public:
  inline static engine::Ref<Quality_Settings> inst;
  static constexpr int kFlareDetail = 4, kCrowdDetail = 5;  // the detail levels from which on they are shown

  void SetQuality(int quality);  // picks the shader tier; the renderer's own level is GMS::SetQuality

  void Enabled() override;
  void Disabled() override { inst = nullptr; }

 private:
  std::vector<engine::Ref<engine::Object>> crowd;  // at the start and at the finish

  static void SetDiffuse();
  static void SetBumpDiffuse();
  static void SetStandard();
};

}  // namespace game
