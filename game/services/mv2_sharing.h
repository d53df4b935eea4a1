#pragma once
#include <string>

#include "engine/core/behaviour.h"

namespace game {
// Shares pictures of the game and its web address with other programs.
struct MV2Sharing {
  static void ShareGame() {}  // Without a picture there is nothing to share.
  // Adds the game's message and its store link. Returns false if the picture can't be written to a file.
  static bool ShareGame(const std::string& png);
  static void ShareASavedImage();  // Shares the file that SaveScreenshot wrote.
  static void ShareURL();
  static engine::Sequence CaptureScreenshot();
  static engine::Sequence SaveScreenshot();  // Writes a screenshot to the data folder, then calls ShareURL.
};

// A side panel for share buttons. It makes way for the photo view and for the refill's popups.
class SharePanel : public engine::Behaviour {
 public:
  void Frame() override;
};
}  // namespace game
