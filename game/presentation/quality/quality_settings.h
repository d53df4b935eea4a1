#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Gives its scene the shaders, the crowd and the lens flares that the quality and detail levels allow.
class Quality_Settings : public engine::Behaviour {
 public:
  inline static engine::Ref<Quality_Settings> inst;
  static constexpr int kFlareDetail = 4, kCrowdDetail = 5;  // The lowest detail levels that show them.

  void SetQuality(int quality);  // Picks the shader tier; GMS::SetQuality sets the renderer's level.

  void Enabled() override;
  void Disabled() override { inst = nullptr; }

 private:
  std::vector<engine::Ref<engine::Object>> crowd;  // One at the start and one at the finish.

  static void SetDiffuse();
  static void SetBumpDiffuse();
  static void SetStandard();
};

}  // namespace game
