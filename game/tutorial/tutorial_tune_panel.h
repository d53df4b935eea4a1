#pragma once
#include "game/tutorial/lesson.h"

namespace game {

// Guides through the car builder. The changes that it asks for are taken back in the end.
class TutorialTunePanel : public Lesson<TutorialTunePanel> {
 public:
  enum Step { kOpenDyno, kScroll, kEndTorque, kMaxRpm, kOpenChassis, kWeight, kOpenWheels, kGrip, kPay };
  TutorialTunePanel();
  void Frame() override;

 protected:
  void Save() override;
};

}  // namespace game
