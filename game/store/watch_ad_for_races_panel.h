#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/store/store_card.h"

namespace game {
// Perks: more medals, money or experience for some races, each for a video ad.
class WatchAdForRacesPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<WatchAdForRacesPanel> inst;
  inline static bool adInUse = false;  // Further presses are ignored until the ad reports back.
  inline static bool refreshDueToAdLoaded = false;

  static bool HasSense();  // Whether a perk is running or can be had.
  static void ShowAds(int reward);
  static void CollectReward();
  static void WatchAdFailedOrSkipped() { adInUse = false; }
  void CloseWatchAdButton();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;
  void Destroyed() override { adInUse = false; }

 private:
  engine::WiredList<StoreCard> perks{this, "PerkCards"};
  inline static int rewardSelected = 0;
  void SetPanels();
};
}  // namespace game
