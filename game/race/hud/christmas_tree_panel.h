#pragma once
#include "engine/core/behaviour.h"

namespace game {

// The start lights on the screen; the tower beside the strip shows the same.
class ChristmasTreePanel : public engine::Behaviour {
 public:
  inline static engine::Ref<ChristmasTreePanel> inst;
  inline static bool isChristmasTreeOn = false;  // it has slid in

  // Lights one lamp after the other until green. After a false start they stay dark.
  static engine::Sequence CountDown(const bool* falseStart);
  void ShowTree(int number);  // one lamp: 3, 2, 1, 0 go, -1 disqualified
  void ShowFalseStart();
  void ResetWithDelay();
  void ResetTree();

  void Created() override;
  void Frame() override;

 private:
  enum Lamp { kThree, kTwo, kOne, kGo, kDisqualified, kLamps };
  engine::WiredList<engine::Object> lamps{this, "lamps"};  // lit ones, in that order

  void Light(unsigned lamps);  // a bit for each
  engine::Sequence ResetLater();
};

}  // namespace game
