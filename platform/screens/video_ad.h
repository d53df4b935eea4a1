#pragma once
#include <functional>

#include "platform/screens/screen.h"

namespace platform {
// The desktop's video ad: a picture of the game with a tip, for a few seconds.
class VideoAd : public Screen {
 public:
  static void Play(bool isRewarded, std::function<void(bool seenToTheEnd)> ended);
  void Skip() { End(false); }

  void Frame() override;

 private:
  engine::Setting<float> length{this, "length", 5};  // seconds
  engine::Setting<int> pictures{this, "pictures", 1}, tips{this, "tips", 1};
  engine::Wired<engine::Image> picture{this, "videoPicture"}, progress{this, "videoProgress"};
  engine::Wired<engine::Text> tipText{this, "videoTip"}, countdownText{this, "videoCountdown"},
      skipText{this, "SkipVideo"};
  std::function<void(bool)> ended;
  bool isRewarded = false;
  float time = 0;

  void End(bool seenToTheEnd);
};
}  // namespace platform
