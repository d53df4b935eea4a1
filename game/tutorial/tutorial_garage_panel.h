#pragma once
#include "game/tutorial/lesson.h"

namespace game {

// Guides through the first kit: open a part, look at its next stage, pay. Nothing is bought.
class TutorialGaragePanel : public Lesson<TutorialGaragePanel> {
 public:
  enum Step { kOpenPart, kNextStage, kPay, kDone };
  inline static int part = 0;  // The part that it shows, or CarPart::kCount if none can be upgraded.
  TutorialGaragePanel();
  void AcceptButton() override;

 protected:
  void Save() override;
};

}  // namespace game
