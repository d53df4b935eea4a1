#pragma once
#include "engine/core/behaviour.h"

namespace game {
class ShareScreenshotPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<ShareScreenshotPanel> inst;
  void Cancel() {}
  void SaveOrShareImage() {}
};
}  // namespace game
