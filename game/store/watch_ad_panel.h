#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"
#include "game/hub/shared/animated_text.h"

namespace game {
// The manager offers the store's safe for a video ad. It slides in while GMS::openWatchAd is set.
class WatchAdPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<WatchAdPanel> inst;

  void ShowAds();
  void CloseWatchAdButton();
  void CollectReward();  // Gives the contents of a crate instead of the safe.

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;

 private:
  engine::Wired<engine::Rectangle> mainPanelRectTransform{this, "WatchAdMain"},
      subPanelRectTransform{this, "WatchAdPrize"};
  engine::Wired<engine::Button> watchAdButton{this, "WatchAdAccept"};
  engine::Wired<AnimatedText> prizeText{this, "prizeText"};
};
}  // namespace game
