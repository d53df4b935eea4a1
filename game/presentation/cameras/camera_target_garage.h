#pragma once
#include "game/presentation/cameras/car_focus.h"

namespace game {

// Aims the orbit camera of the garage at the kit that is to be bought, or at the whole part.
class CameraTargetGarage : public CarFocus {
 public:
  inline static engine::Ref<CameraTargetGarage> inst;
  void CamTarget();  // another page or kit is on show

  void Created() override { inst = this; }
  void Frame() override;

 private:
  int lastMenuNumber = 0;  // of the view applied last: the part's, from 1
};

}  // namespace game
