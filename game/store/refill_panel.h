#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/store_card.h"

namespace game {
// Oil and nitro: all of it for tokens, or some for a film.
class RefillPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<RefillPanel> inst;

  void Cost();  // looks anew at what is missing
  void RefillOil();
  static void CollectRefill();  // the film is over
  void CancelRefill();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::Text> nextMaintenanceText{this, "nextMaintenanceText"};
  engine::Wired<StoreCard> payRefillPanel{this, "payRefillPanel"}, watchAdPanel{this, "watchAdPanel"};
  int refillTokenCost = 0;
  float updateTimer = 0;
  static void Close();
};
}  // namespace game
