#include "engine/graphics/rig.h"
#include "game/car/cars_in_play.h"
#include "game/hub/shared/instantiate_panel.h"
#include "game/presentation/cameras/camera_rotate.h"
#include "game/presentation/cameras/spot_cameras.h"
#include "game/state/gms.h"

namespace game {
namespace {

// While the player has cleared the panels away, a spot camera takes over from the orbit camera, which keeps
// its view for afterwards. See scenes/parts/PhotoView.
class PhotoView : public engine::Behaviour {
 public:
  int Order() const override { return -1; }  // The target moves before the camera does.

  void Frame() override {
    auto& orbit = *CameraRotate::inst;
    auto car = PlayerCar();
    auto center = car ? car->Find("CarCenter") : nullptr;
    if (center) target->SetPosition(center->Position());
    spawnPoint->SetPosition(orbit.object().Position());
    spawnPoint->SetRotation(orbit.object().Rotation());

    // Popups clear the panels away too, but they leave the camera as it is.
    bool isCovered = InstantiatePanel::IsAPanelActive() || GMS::openTestRun;
    camera->SetEnabled(!isCovered);
    bool isWanted = GMS::cameraCheck && center && orbit.IsEnabled();
    if (isCovered || isWanted == camera->object().activeSelf()) return;
    camera->object().SetActive(isWanted);
    orbit.takesInput = !isWanted;
    if (isWanted) camera->StartFrom(*spawnPoint);
  }

  void LateFrame() override {
    constexpr float kFieldOfView = 36;
    if (!camera->object().activeSelf()) return;
    float distance = glm::distance(camera->object().Position(), target->Position());
    camera->object().Get<engine::VirtualCamera>()->fieldOfView =
        CameraRotate::WidenedLens(kFieldOfView, camera->distance, distance);
  }

 private:
  engine::Wired<SpotCamera> camera{this, "PhotoCamera"};
  engine::Wired<engine::Object> target{this, "target2"}, spawnPoint{this, "CameraSpawnPoint"};
};
BEHAVIOUR(PhotoView)

}  // namespace
}  // namespace game
