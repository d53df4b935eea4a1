#pragma once
#include <array>

#include "engine/core/behaviour.h"

namespace game {

class BodyShop : public engine::Behaviour {
 public:
  inline static engine::Ref<BodyShop> inst;
  enum Section { kColors, kLogos, kChassis, kWheels, kSpoilers, kSections };
  enum Decals { kComplete, kHood, kSide };
  inline static std::array<bool, kSections> open{};  // the section whose page is shown
  inline static Decals decals = kComplete;           // the part of the car that its decals are for
  inline static bool showTabMenu = false;            // the pages are open
  inline static bool firstTime = true;  // until its first set-up is done
  inline static int chassisDisplay = 0,
                    chassisInstall = 0;  // the project car's body on show, and the one it has
  inline static float weightOnFrontInstalledRatio = 0, weightOnRearInstalledRatio = 0;  // percent
  float wheelWeight = 0, extraTireGrip = 0;  // of the wheels on show
  void PickFromGalleryAllowed() {}
};

}  // namespace game
