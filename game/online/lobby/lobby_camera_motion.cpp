#include "engine/graphics/rig.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/online/lobby/my_lobby_manager.h"
#include "game/online/race/multiplayer_cars.h"
#include "game/state/gms.h"
#include "game/wired.h"

namespace game {
namespace {

// Records whether the player's car stands alone in the room. It moves no camera itself.
struct CameraForLobby : engine::Behaviour {
  int Order() const override { return 10; }  // A car may have arrived in this frame.
  bool hasTwoCars = false;
  void Frame() override {
    if (MultiplayerCars::playerCarControleScript)
      hasTwoCars = bool(MultiplayerCars::computerCarControleScript);
  }
};
BEHAVIOUR(CameraForLobby)

// The same record on the main camera.
struct MyCameraLobbyScript : CameraForLobby {};
BEHAVIOUR(MyCameraLobbyScript)

// The lobby's cameras: the cinematic one outside a room, one cut-scene for a car alone and one for two.
class LobbyCameraMotion : public engine::Behaviour {
 public:
  int Order() const override { return 20; }
  void Frame() override {
    if (GMS::loading) return;
    bool isInRoom = MyLobbyManager::isInRoom;
    GMS::SetActiveSafe(cinematic, !isInRoom);
    Show(*intro1, isInRoom && !situation->hasTwoCars);
    Show(*intro2, isInRoom && situation->hasTwoCars);

    // Without the cards the cars move to the middle of the screen.
    bool isPhoto = GMS::cameraCheck && (GMS::openShare || !InstantiatePanel::IsAPanelActive());
    if (isPhoto) intro1->Stop(), intro2->Stop();
    GMS::SetActiveSafe(photo1, isPhoto && !situation->hasTwoCars);
    GMS::SetActiveSafe(photo2, isPhoto && situation->hasTwoCars);
  }

 private:
  Wired<CameraForLobby> situation{this, "RoomCamera"};
  Wired<engine::Object> cinematic{this, "CM Main Camera"}, photo1{this, "photo1"}, photo2{this, "photo2"};
  Wired<engine::Cutscene> intro1{this, "intro1"}, intro2{this, "intro2"};

  // A cut-scene plays once each time that it is chosen.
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
