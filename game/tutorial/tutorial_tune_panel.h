#pragma once
#include "game/tutorial/lesson.h"

namespace game {

// Guides through the car builder. The changes that it asks for are taken back in the end.
class TutorialTunePanel : public Lesson<TutorialTunePanel> {
 public:
  enum Step { kOpenDyno, kScroll, kEndTorque, kMaxRpm, kOpenChassis, kWeight, kOpenWheels, kGrip, kPay };
  TutorialTunePanel();
  void CancelForTutorial();  // Puts back the build that the player came with, installed or not.
  void Created() override;
  void Frame() override;

 protected:
  void Save() override;
  void Begin() override;

 private:
  std::vector<float> before;                     // The values, by Build::Number.
  engine::Ref<engine::ScrollView> myScrollRect;  // The list of the dyno page,
  float inertia = 0;                             // and what it has outside of the lesson.
};

}  // namespace game
