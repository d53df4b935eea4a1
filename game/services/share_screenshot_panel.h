#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// The picture that was just taken, to be kept or shown to others.
class ShareScreenshotPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<ShareScreenshotPanel> inst;

  void ShareScreenShotButton() { Ask(true); }
  void SaveScreenShotButton() { Ask(false); }
  void SaveOrShareImage();  // once the device allows it
  void Cancel();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  engine::Wired<engine::Image> imageToShare{this, "imageToShare"};
  bool isSharing = false;
  void Ask(bool toShare);
  engine::Sequence Save();
};
}  // namespace game
