#pragma once
#include <array>

#include "engine/core/behaviour.h"
#include "game/bodyshop/car_look.h"

namespace game {

class BodyShop : public engine::Behaviour {
 public:
  inline static engine::Ref<BodyShop> inst;
  enum Section { kColors, kLogos, kChassis, kWheels, kSpoilers, kSections };
  inline static std::array<bool, kSections> open{};        // the section whose page is shown
  inline static PaintJob::Layer decals = PaintJob::kHood;  // the part of the car that its decals are for
  inline static bool showTabMenu = false;                  // the pages are open
  inline static bool firstTime = true;                     // until its first set-up is done

  // What the controls choose; the car wears it at once. What is installed stands in its CarLogos.
  inline static CarLook shown;
  static void ShowDecal(int number);  // of the chosen part; another one starts in the middle
  static bool IsDecalInstalled(PaintJob::Layer layer);
  static bool IsSpoilerInstalled();

  inline static float weightOnFrontInstalledRatio = 0, weightOnRearInstalledRatio = 0;  // percent
  float wheelWeight = 0, extraTireGrip = 0;  // of the wheels on show
  void PickFromGalleryAllowed() {}
};

}  // namespace game
