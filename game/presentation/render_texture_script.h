#pragma once
#include <memory>

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"

namespace game {
// The camera that renders snapshots of the two cars for panels. Setting a flag requests a new one.
class RenderTextureScript : public engine::Behaviour {
 public:
  inline static bool takeShot = false, takeComputerShot = false;
  inline static std::shared_ptr<engine::Texture> myRenderTexture, computerRenderTexture;
  inline static std::shared_ptr<engine::Texture> mainCarTexture;  // As it was when another car came on show.
  static void TakeShot() { takeShot = true; }
  static void TakeComputerShot() { takeComputerShot = true; }

  engine::Setting<engine::Vec3> from{this, "from", {2.9f, 1.25f, 4.3f}};  // Relative to the car.

  void Created() override;
  void Frame() override;

 private:
  engine::Ref<engine::Camera> cam;
  inline static bool showsMainCar = false;  // myRenderTexture does.
  engine::Sequence WaitAFrame(engine::Ref<engine::Object> car, std::shared_ptr<engine::Texture>* into);
};
}  // namespace game
