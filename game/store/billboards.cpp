#include "platform/billboards.h"

#include "engine/core/behaviour.h"
#include "engine/graphics/camera.h"
#include "game/hub/player_home.h"
#include "game/state/gms.h"

namespace game {
// Lets the boards of a scene advertise, once there is something to see and a connection.
class Billboards : public engine::Behaviour {
 public:
  void Frame() override {
    auto& camera = GMS::myMainCamera;
    bool isArriving = GMS::playerHome && !(PlayerHome::inst && PlayerHome::inst->isAnimationFinish);
    if (isArriving || !camera || !camera->enabled || camera->target || !GMS::internetConnection) return;
    constexpr int kLanguages[] = {10, 14, 34};
    auto& boards = platform::Billboards::Get();
    if (boards.IsOpen())
      boards.LookThrough(*camera);
    else
      boards.Open({GMS::playerProfileName, kLanguages[GMS::language], GMS::adsConsent}, *camera);
    SetEnabled(false);
  }
};
BEHAVIOUR(Billboards)
}  // namespace game
