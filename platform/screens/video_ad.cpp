#include "platform/screens/video_ad.h"

#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "engine/core/random.h"
#include "engine/ui/costs.h"

namespace platform {
BEHAVIOUR(VideoAd, Skip)

void VideoAd::Play(bool isRewarded, std::function<void(bool)> ended) {
  using engine::Random;
  auto& ad = Create<VideoAd>("VideoAd");
  ad.isRewarded = isRewarded;
  ad.ended = std::move(ended);
  ad.picture->texture =
      engine::Texture::Load("UI/LoadingBckgImages/Shot" + std::to_string(Random::Range(0, *ad.pictures) + 1));
  ad.tipText->SetKey("LoadingTip" + std::to_string(Random::Range(0, *ad.tips)));
  ad.skipText->SetKey(isRewarded ? "SkipVideoNoRewardText" : "SkipVideoText");
  ad.skipText->object().Get<engine::Costs>()->SetEnabled(isRewarded);
  // Who asked for a reward doesn't throw it away with the back key.
  if (isRewarded) ad.skipText->object().Get<engine::Button>()->key.clear();
}

void VideoAd::Frame() {
  time += engine::Clock::unscaledDeltaTime;
  progress->fillAmount = std::min(time / length, 1.f);
  constexpr float kZoom = 0.05f;  // of each edge, by the end
  picture->uvMin = engine::Vec2(kZoom * progress->fillAmount);
  picture->uvMax = 1.f - picture->uvMin;
  countdownText->text = Translate(isRewarded ? "VideoRewardInText" : "VideoEndsInText") + " " +
                        std::to_string(int(std::ceil(std::max(length - time, 0.f)))) + " s";
  if (time >= length) End(true);
}

void VideoAd::End(bool seenToTheEnd) {
  Close();
  if (auto tell = std::exchange(ended, nullptr)) tell(seenToTheEnd);
}
}  // namespace platform
