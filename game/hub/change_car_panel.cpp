#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/player_home.h"
#include "game/presentation/render_texture_script.h"
#include "game/state/gms.h"

namespace game {

// Above the button that changes the main car: pictures of that car and of the one on show.
class ChangeCarPanel : public engine::Behaviour {
 public:
  // The carousel can go from one of the player's cars to the next while the panel stays up.
  void LateFrame() override {
    Show(*mainCarImage, GMS::carSelected);
    Show(*currentCarImage, PlayerHome::carDisplay);
    currentCarImage->texture = RenderTextureScript::myRenderTexture;  // It shows the car's own livery.
    arrow->enabled = mainCarImage->enabled;
    object().Get<engine::Animator>()->SetBool("Show", !GMS::cameraCheck);
  }

 private:
  engine::Wired<engine::Image> mainCarImage{this, "mainCarImage"}, currentCarImage{this, "currentCarImage"},
      arrow{this, "changeCarArrow"};

  static void Show(engine::Image& image, int car) {
    image.enabled = car >= 0;
    if (image.enabled) image.sprite = "ChassisImages/Car" + std::to_string(car);
  }
};
BEHAVIOUR(ChangeCarPanel)

}  // namespace game
