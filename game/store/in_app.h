#pragma once
#include "engine/core/behaviour.h"

namespace game {
// The store.
class InApp : public engine::Behaviour {
 public:
  inline static engine::Ref<InApp> inst;
  enum Page { kFirstPage = -2, kBundlePage = 3, kMoneyPage, kTokenPage, kMedalPage };
  inline static int inAppPage = kFirstPage;                                         // on which it opens
  inline static bool dailyOfferMoneyActive = false, dailyOfferTokenActive = false;  // today's
  void GoToPage(int page) {}
  void LootTabButton() {}
};
}  // namespace game
