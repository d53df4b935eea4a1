#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/player_home.h"
#include "game/presentation/render_texture_script.h"
#include "game/state/gms.h"

namespace game {

// Below the button that changes the main car: pictures of that car and of the one on show.
class ChangeCarPanel : public engine::Behaviour {
 public:
  // The carousel can go from one of the player's cars to the next while the panel stays up.
  void LateFrame() override {
    Show(*mainCarImage, GMS::carSelected, RenderTextureScript::mainCarTexture);
    Show(*currentCarImage, PlayerHome::carDisplay, RenderTextureScript::myRenderTexture);
    arrow->enabled = mainCarImage->enabled;
    object().Get<engine::Animator>()->SetBool("Show", !GMS::cameraCheck);
  }

 private:
  engine::Wired<engine::Image> mainCarImage{this, "mainCarImage"}, currentCarImage{this, "currentCarImage"},
      arrow{this, "changeCarArrow"};

  // The snapshot has the car's own livery.
  static void Show(engine::Image& image, int car, const std::shared_ptr<engine::Texture>& snapshot) {
    image.enabled = car >= 0;
    if (image.enabled) image.sprite = "ChassisImages/Car" + std::to_string(car);
    image.texture = snapshot;
  }
};
BEHAVIOUR(ChangeCarPanel)

}  // namespace game
