#include <algorithm>

#include "engine/core/behaviour.h"
#include "engine/scene/scenes.h"

namespace game {
// The services' hook for scene loads. While it is enabled it notes the scene's place in the scene order.
class MV2Time : public engine::Behaviour {
 public:
  int buildIndex = -1;

  void Created() override {
    engine::Scenes::OnLoaded(
        [self = engine::Ref<MV2Time>(this)](const std::string& scene) {
          if (self && self->IsEnabled()) self->OnSceneLoaded(scene);
        },
        10);
  }

 private:
  void OnSceneLoaded(const std::string& scene) {
    const auto& order = engine::Scenes::Order();
    buildIndex = int(std::ranges::find(order, scene) - order.begin());
  }
};
BEHAVIOUR(MV2Time)
}  // namespace game
