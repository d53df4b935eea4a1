#pragma once
#include "game/presentation/cameras/car_focus.h"

namespace game {

// Aims the orbit camera of the body shop at what is being styled.
class CameraTargetBodyShop : public CarFocus {
 public:
  inline static engine::Ref<CameraTargetBodyShop> inst;
  void CamTarget();            // Call it when another page opens.
  void CamTargetAnew();        // Also takes back what the player has turned and zoomed.
  void BackUpForBetterView();  // Backs off to the whole car, or returns from there to the open page.

  void Created() override { inst = this; }
  void Frame() override;

 private:
  struct View;
  static const View kViews[];
  const char* destination = nullptr;  // A path below the car, which may get another body.
  engine::Wired<engine::Object> showRoom{this, "ShowRoomBackdrop", false};
  int lastMenuNumber = -1;  // The view applied last.
  bool wasPhoto = false;
  engine::Vec3 viewBefore{0};  // The photo view's: yaw, pitch and distance.

  void Show(int number);
};

}  // namespace game
