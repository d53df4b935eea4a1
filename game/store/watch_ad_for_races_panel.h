#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/store_card.h"

namespace game {
// Perks: more medals, money or experience for some races, each for a film.
class WatchAdForRacesPanel : public engine::Behaviour {
 public:
  static bool HasSense();       // a perk is on, or could be
  static void CollectReward();  // the film is over
  void CloseWatchAdButton();

  void Enabled() override;
  void Frame() override;

 private:
  engine::WiredList<StoreCard> perks{this, "PerkCards"};
  inline static int rewardSelected = 0;
  float updateTimer = 0;
  void SetPanels();
};
}  // namespace game
