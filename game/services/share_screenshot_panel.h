#pragma once
#include "engine/core/behaviour.h"
#include "engine/ui/widgets.h"

namespace game {
// Shows the screenshot that was just taken, with buttons to save and share it.
class ShareScreenshotPanel : public engine::Behaviour {
 public:
  inline static engine::Ref<ShareScreenshotPanel> inst;

  void ShareScreenShotButton() { Ask(true); }
  void SaveScreenShotButton() { Ask(false); }
  void SaveOrShareImage();  // Called once the storage permission is granted.
  void Cancel();

  void Created() override { inst = this; }
  void Enabled() override;
  void Frame() override;
  void Destroyed() override { inst = nullptr; }

 private:
  engine::Wired<engine::Image> imageToShare{this, "imageToShare"},
      fakeTouchscreenImage{this, "fakeTouchscreenImage"};
  engine::Wired<engine::Rectangle> myRectTransform{this, "ShareWindow"};
  bool isSharing = false;
  bool inUse = false;  // The picture is about to be saved.
  void Ask(bool toShare);
  engine::Sequence SaveImageCoroutine();
  void SaveImage();
  void CloseWhenDone();
  static void SaveImageCallback(const std::string& error, bool isShared);
};

}  // namespace game
