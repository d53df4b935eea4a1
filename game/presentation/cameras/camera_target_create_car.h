#pragma once
#include "game/presentation/cameras/car_focus.h"

namespace game {

// Aims the orbit camera of the builder at the component that is being designed.
class CameraTargetCreateCar : public CarFocus {
 public:
  inline static engine::Ref<CameraTargetCreateCar> inst;
  void CamTarget();  // Call it when another page opens.

  void Created() override { inst = this; }
  void Frame() override;
};

}  // namespace game
