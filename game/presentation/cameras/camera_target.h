#pragma once
#include "game/presentation/cameras/car_focus.h"
#include "game/presentation/cameras/drive_in.h"

namespace game {

// Aims the orbit camera of the hub at the car on show, after the shots in which it drives in.
class CameraTarget : public CarFocus {
 public:
  inline static engine::Ref<CameraTarget> inst;

  void CamTargetPosition();  // Call it when another car is shown.
  void CameraTargetCar();    // Returns to the view of the whole car.
  void EndIntro();           // Hands the camera over to the player.

  CameraTarget();
  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::WiredList<engine::Object> shots{this, "DriveInShots", false};
  DriveIn intro;
  float maxOffsetX = 0.35f;  // How far the look moves aside for the car's panel, in metres.
  bool targetOnce = false;   // The car has reached its mark.

  void MakeRoom(const engine::Object& car);
};

}  // namespace game
