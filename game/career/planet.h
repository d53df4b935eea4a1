#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The planet of the world map, its clouds and its sun, which go on turning from visit to visit.
class Planet : public engine::Behaviour {
 public:
  inline static engine::Ref<Planet> inst;
  inline static constexpr float kRadius = 1;
  inline static constexpr float opacityThreshold = 0.1f;  // Anything fainter is switched off.
  engine::Wired<engine::Object> cam{this, "Main Camera"}, clouds{this, "Clouds"}, sun{this, "Sun"};

  static void SelectTier1ForTutorial();  // Turns the camera to the first tier, from afar.
  bool IsMakingRoom() const;             // It is still on its way aside, or back.
  float Distance() const;                // The camera's, also on that way.

  void Created() override;
  void Frame() override;
  void LateFrame() override;

 private:
  inline static float sunAngle = -1;  // In degrees. It is negative until the first visit.
  float room = 0;                     // How far it has moved aside for an event's panel, 0 to 1.
};
}  // namespace game
