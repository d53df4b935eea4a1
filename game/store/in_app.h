#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The store.
class InApp : public engine::Behaviour {
 public:
  inline static engine::Ref<InApp> inst;
  enum Page { kBundlePage = 3, kMoneyPage, kTokenPage, kMedalPage };
  inline static int inAppPage = -2;  // on which it opens
  void GoToPage(int page) {}
  void LootTabButton() {}
  void CloseInApp() {}
};
}  // namespace game
