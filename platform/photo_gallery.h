#pragma once
#include <functional>
#include <stop_token>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// The pictures that the player keeps on this device. A phone has a picker for them; on a desktop the game
// shows one of its own over the user's picture folder.
class PhotoGallery : public Service<PhotoGallery> {
 public:
  struct Media {
    enum Type { kOther, kImage } type = kImage;
    std::string path;  // absolute
  };
  using Picked = std::function<void(const std::string& error, const std::vector<Media>& results)>;
  virtual void Pick(Picked picked);
  virtual void Save(const std::string& name, const std::string& png,
                    std::function<void(const std::string& error)> saved);  // Empty on success.

  // These exist only on the desktop.
  inline static std::function<void(Picked)> showPicker;
  static std::string Folder();
  // The PNG and JPEG files in and below a folder, newest first. That may take long: call it on a thread.
  static std::vector<std::string> PicturesIn(const std::string& folder, std::stop_token stop = {});
};
}  // namespace platform
