#pragma once
#include "game/presentation/cameras/car_focus.h"

namespace game {

// Aims the orbit camera of the garage at the kit that is to be bought, or at the whole part.
class CameraTargetGarage : public CarFocus {
 public:
  inline static engine::Ref<CameraTargetGarage> inst;
  void CamTarget();  // Call it when another page or kit is shown.

  void Created() override { inst = this; }
  void Frame() override;

 private:
  // Markers on the back, front and left edge of what is in focus.
  engine::Wired<engine::Object> boundingMinZ{this, "boundingMinZ", false},
      boundingMaxZ{this, "boundingMaxZ", false}, boundingMinX{this, "boundingMinX", false};
  Bounds boundingBox;
  int lastMenuNumber = 0;  // The view applied last: 0 is the whole car, and the parts count from 1.

  void Focus(float maxFront, float maxBack, float maxLeft);
};

}  // namespace game
