#include "game/presentation/render_texture_script.h"

#include <utility>

#include "game/car/cars_in_play.h"
#include "game/state/gms.h"

namespace game {
BEHAVIOUR(RenderTextureScript)

void RenderTextureScript::Created() {
  cam = object().Get<engine::Camera>();
  cam->enabled = false;
}

// Two requests in the same frame are served one after the other.
void RenderTextureScript::Frame() {
  if (cam->enabled) return;
  if (std::exchange(takeShot, false)) {
    bool isMainCar = GMS::CarToDisplay() == GMS::carSelected;
    if (std::exchange(showsMainCar, isMainCar) && !isMainCar)
      mainCarTexture = std::exchange(myRenderTexture, nullptr);
    Run(WaitAFrame(PlayerCar(), &myRenderTexture));
  } else if (std::exchange(takeComputerShot, false))
    Run(WaitAFrame(OpponentCar(), &computerRenderTexture));
}

engine::Sequence RenderTextureScript::WaitAFrame(engine::Ref<engine::Object> car,
                                                 std::shared_ptr<engine::Texture>* into) {
  if (!car) co_return;
  constexpr int kWidth = 576, kHeight = 324;
  constexpr engine::Vec3 kMiddle{0, 0.5f, -1.7f};  // The middle of a car, whose origin is its nose.
  if (!*into) *into = engine::Texture::Target(kWidth, kHeight);
  object().SetPosition(car->PointToWorld(*from + kMiddle));
  object().LookAt(car->PointToWorld(kMiddle));
  cam->target = *into;
  cam->enabled = true;
  co_await Screens::frameDelay;
  cam->enabled = false;
  cam->target = nullptr;
}
}  // namespace game
