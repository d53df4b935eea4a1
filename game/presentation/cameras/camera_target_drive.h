#pragma once
#include "game/presentation/cameras/car_focus.h"
#include "game/presentation/cameras/drive_in.h"

namespace game {

// Aims the orbit camera of the test drive at the car, after the shots in which it rolls to its mark.
class CameraTargetDrive : public CarFocus {
 public:
  inline static engine::Ref<CameraTargetDrive> inst;
  void CamTargetPosition();  // Measures the car.
  void CameraTargetCar();    // Call it when the intro is over.

  CameraTargetDrive();
  int Order() const override { return 30; }
  void Created() override;
  void Started() override;
  void Frame() override;
  void LateFrame() override;
  void Disabled() override;

 private:
  engine::WiredList<engine::Object> shots{this, "DriveInShots", false};
  DriveIn intro;
  float maxOffsetX = 0.35f;  // How far the look moves aside for the read-outs, in metres.

  void Aim(const engine::Object& car);
};

}  // namespace game
