/*
 * Plays a slot's video and reports its kind and outcome through `ended`.
 */
#include "platform/ads.h"

#include "platform/screens/video_ad.h"

namespace platform {
void Ads::Show(const Slot& slot) {
  // The kind is copied because the slot may be gone when the video ends.
  VideoAd::Play(slot.kind == kRewarded, [this, kind = slot.kind](bool seenToTheEnd) {
    if (ended) ended(kind, seenToTheEnd);
  });
}
}  // namespace platform
