#pragma once
#include <filesystem>
#include <string>

#include "platform/desktop.h"

namespace platform {
// Hands a picture and a message to other programs. The desktop opens the picture in its viewer and puts the
// message on the clipboard.
class Sharing : public Service<Sharing> {
 public:
  virtual void Share(const std::string& message, const std::string& pictureFile) {
    Desktop::Get().CopyToClipboard(message);
    if (!pictureFile.empty()) Desktop::Get().Launch({"xdg-open", std::filesystem::absolute(pictureFile)});
  }
};
}  // namespace platform
