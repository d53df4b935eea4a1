#include "engine/core/behaviour.h"
#include "engine/scene/scenes.h"
#include "engine/ui/widgets.h"

namespace game {

// Keeps its strip of buttons on screen and opens the hub below it.
class HubGallery : public engine::Behaviour {
 public:
  void OpenHub() {
    object().Persist();
    opener->SetActive(false);
    strip->SetActive(true);
    engine::Scenes::Load("PlayerHome");
  }
  void ShowHowToPlay() { howToPlay->SetBool("Show", !howToPlay->GetBool("Show")); }

 private:
  engine::Wired<engine::Object> opener{this, "GalleryOpener"}, strip{this, "GalleryStrip"};
  engine::Wired<engine::Animator> howToPlay{this, "HowToPlayPanel"};
};
BEHAVIOUR(HubGallery, OpenHub, ShowHowToPlay)

}  // namespace game
