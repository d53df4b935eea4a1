#pragma once
#include "game/tutorial/lesson.h"

namespace game {

// Guides through the body shop: a plain paint, a decal, another set of wheels, which the player keeps.
class TutorialBodyShopPanel : public Lesson<TutorialBodyShopPanel> {
 public:
  enum Step {
    kOpenPaint,
    kPlainPaint,
    kColor,
    kOpenDecals,
    kWholeCar,
    kDecal,
    kOpenWheels,
    kWheels,
    kWheelList,
    kBuyWheels,
    kPay,
    kDone
  };
  inline static constexpr int decal = 2, wheels = 10;  // The items that it asks for.
  TutorialBodyShopPanel();
  void Frame() override;

 protected:
  void Save() override;
  void Begin() override;
};

}  // namespace game
