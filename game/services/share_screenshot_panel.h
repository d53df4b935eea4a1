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
  bool inUse = false;  // The picture is about to be saved.
  void Ask(bool toShare);
  engine::Sequence SaveImageCoroutine();
  void SaveImage();
  static void SaveImageCallback(const std::string& error, bool toShare);
};

struct MV2Sharing {
  static void ShareGame(const std::string& pictureFile);  // with the game's message and its store link
};
}  // namespace game
