#pragma once
#include "engine/core/behaviour.h"

namespace game {

class BodyShop : public engine::Behaviour {
 public:
  inline static engine::Ref<BodyShop> inst;
  inline static bool firstTime = true;  // until its first set-up is done
  inline static int chassisDisplay = 0,
                    chassisInstall = 0;  // the project car's body on show, and the one it has
  inline static float weightOnFrontInstalledRatio = 0, weightOnRearInstalledRatio = 0;  // percent
  float wheelWeight = 0, extraTireGrip = 0;  // of the wheels on show
  void PickFromGalleryAllowed() {}
};

}  // namespace game
