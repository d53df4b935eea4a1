#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The player can't pay: this leads to where the store sells what is missing.
class DontHaveEnoughPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<DontHaveEnoughPanel> inst;

  // Call it when a purchase can't be paid. `page` is the store page to offer, such as InApp::kMoneyPage.
  static void Show(int page);

  void OpenMoneyInApp();
  void CancelDontHaveEnough();
  void Created() override { inst = this; }

 private:
  static void Close();
};
}  // namespace game
