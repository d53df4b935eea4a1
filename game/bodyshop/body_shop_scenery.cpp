#include "engine/core/behaviour.h"
#include "engine/graphics/renderables.h"
#include "game/state/gms.h"
#include "game/wired.h"

namespace game {

// Hides the scenery on the camera's side of the hall, so that none of it stands before the car.
class BodyShopCamCulling : public engine::Behaviour {
 public:
  void Frame() override {
    constexpr float kAway = 3.5f, kHigh = 3;
    engine::Vec3 eye = camTransform->Position();
    float angle = std::abs(std::atan2(eye.x, eye.z)) / engine::kRadians;
    bool isBeside = angle > 35 && angle < 140;
    GMS::SetActiveSafe(rightSide, !(isBeside && eye.x > kAway));
    GMS::SetActiveSafe(leftSide, !(isBeside && eye.x < -kAway));
    GMS::SetActiveSafe(top, eye.y <= kHigh);
    GMS::SetActiveSafe(frontSide, eye.z <= kAway);
    GMS::SetActiveSafe(backSide, eye.z >= -kAway);
  }

 private:
  Wired<engine::Object> camTransform{this, "camTransform"}, rightSide{this, "rightSide"},
      leftSide{this, "leftSide"}, top{this, "top"}, frontSide{this, "frontSide"}, backSide{this, "backSide"};
};
BEHAVIOUR(BodyShopCamCulling)

// Lets the texture of a running display drift.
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
