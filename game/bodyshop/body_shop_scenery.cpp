#include "engine/core/behaviour.h"
#include "engine/graphics/renderables.h"
#include "game/state/gms.h"
#include "game/wired.h"

namespace game {

// Hides the scenery on the camera's side of the hall, so that none of it blocks the view of the car.
class BodyShopCamCulling : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kAway = 3.5f, kHigh = 3;
    engine::Vec3 eye = camTransform->Position();
    float angle = std::abs(std::atan2(eye.x, eye.z)) / engine::kRadians;
    bool isBeside = angle > 35 && angle < 140;
    GMS::SetActiveSafe(rightSide, !(isBeside && eye.x > kAway));
    GMS::SetActiveSafe(leftSide, !(isBeside && eye.x < -kAway));
    for (auto& piece : top) GMS::SetActiveSafe(piece, eye.y <= kHigh);
    for (auto& piece : frontSide) GMS::SetActiveSafe(piece, eye.z <= kAway);
    for (auto& piece : backSide) GMS::SetActiveSafe(piece, eye.z >= -kAway);
  }

 private:
  Wired<engine::Object> camTransform{this, "camTransform"}, rightSide{this, "rightSide"},
      leftSide{this, "leftSide"};
  WiredList<engine::Object> top{this, "top"}, frontSide{this, "frontSide"}, backSide{this, "backSide"};
};
BEHAVIOUR(BodyShopCamCulling)

// Scrolls the texture of a ticker.
class BodyShopTextDisplay : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kPerFrame = 0.0005f;
    offset = std::fmod(offset + kPerFrame, 1.f);
    object().Get<engine::MeshRenderer>()->OwnMaterial().SetTextureOffset("_MainTex", {offset, 0});
  }

 private:
  float offset = 0;
};
BEHAVIOUR(BodyShopTextDisplay)

}  // namespace game
