#pragma once
#include "game/presentation/cameras/car_focus.h"
#include "game/presentation/cameras/drive_in.h"

namespace game {

// Aims the orbit camera of the hub at the car on show, after the shots in which it drives in.
class CameraTarget : public CarFocus {
 public:
  inline static engine::Ref<CameraTarget> inst;

  void CamTargetPosition();  // another car is on show
  void CameraTargetCar();    // back to the view of the whole car
  void EndIntro();           // the car stands on its mark

  CameraTarget();
  void Created() override { inst = this; }
  void Frame() override;

 private:
  engine::WiredList<engine::Object> shots{this, "DriveInShots", false};
  DriveIn intro;
  float maxOffsetX = 0.35f;  // m that the look moves aside for the panel of the car

  void MakeRoom(const engine::Object& car);
};

}  // namespace game
