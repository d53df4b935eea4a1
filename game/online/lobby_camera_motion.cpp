#include "engine/graphics/rig.h"
#include "game/online/multiplayer_cars.h"
#include "game/state/gms.h"
#include "game/wired.h"

namespace game {
namespace {

// The lobby's cameras: the cinematic one outside a room, one cut-scene for a car alone and one for two.
class LobbyCameraMotion : public engine::Behaviour {
 public:
  void Frame() override {
    if (GMS::loading) return;
    bool isInRoom = Network::IsConnected(), hasTwoCars = bool(MultiplayerCars::computerCarControleScript);
    GMS::SetActiveSafe(cinematic, !isInRoom);
    Show(*intro1, isInRoom && !hasTwoCars);
    Show(*intro2, isInRoom && hasTwoCars);
  }

 private:
  Wired<engine::Object> cinematic{this, "CM Main Camera"};
  Wired<engine::Cutscene> intro1{this, "intro1"}, intro2{this, "intro2"};

  // It plays once each time that it is chosen.
  static void Show(engine::Cutscene& intro, bool isChosen) {
    if (intro.object().activeSelf() == isChosen) return;
    intro.object().SetActive(isChosen);
    intro.time = 0;
    isChosen ? intro.Play() : intro.Stop();
  }
};
BEHAVIOUR(LobbyCameraMotion)

}  // namespace
}  // namespace game
