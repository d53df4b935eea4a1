#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/store_card.h"

namespace game {
// Oil and nitro: all of it for tokens, or some for a video ad.
class RefillPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<RefillPanel> inst;

  void Cost();  // Recomputes the price and refreshes both cards.
  void RefillOil();
  void CarFull() { isCarFull = true; }  // Both offers are covered.
  void CarNotFull() { isCarFull = false; }
  static void WatchAd();
  static void CollectRefill();
  static void WatchAdFailedOrSkipped() { adInUse = false; }
  void CancelRefill();

  void Created() override { inst = this; }
  void Enabled() override;
  void Disabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::Text> nextMaintenanceText{this, "nextMaintenanceText"};
  engine::Wired<StoreCard> payRefillPanel{this, "payRefillPanel"}, watchAdPanel{this, "watchAdPanel"};
  engine::Wired<engine::Image> oilGauge{this, "refillOilGauge"};
  int refillTokenCost = 0;
  float updateTimer = 0;
  bool isCarFull = false;
  inline static bool adInUse = false;
  int subscription = 0;

  void RefreshDueToMaintenanceChanged();
  void SetupRegularCostPanel();
  void SetupWatchAdPanel();
  static void Close();
};
}  // namespace game
