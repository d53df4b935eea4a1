#pragma once
#include "engine/core/behaviour.h"

namespace game {

// Guides through the body shop: a plain paint, a decal, another set of wheels.
class TutorialBodyShopPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<TutorialBodyShopPanel> inst;
  inline static bool tutorialIsOn = true;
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
  inline static int number = kOpenPaint;
  inline static constexpr int decal = 2, wheels = 10;  // that it asks for

  // Meanwhile only the control that it points at does something.
  static bool IsLeading() { return tutorialIsOn && inst; }
  static bool IsAt(int step) { return IsLeading() && number == step; }
  static void Done(int step) {
    if (IsAt(step)) inst->AcceptButton();
  }
  void AcceptButton() {}  // goes on to the next step
};

}  // namespace game
