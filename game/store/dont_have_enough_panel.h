#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The player can't pay: this leads to where the store sells what is missing.
class DontHaveEnoughPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<DontHaveEnoughPanel> inst;

  // What a purchase does that can't be paid; `page` of the store: InApp::kMoneyPage ..
  static void Show(int page);

  void OpenMoneyInApp();
  void CancelDontHaveEnough();
  void Created() override { inst = this; }

 private:
  static void Close();
};
}  // namespace game
