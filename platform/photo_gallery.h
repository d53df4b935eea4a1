#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// The pictures that the player keeps on this device. A phone lets him choose one; a desktop takes the next
// one of his folder of pictures each time.
class PhotoGallery : public Service<PhotoGallery> {
 public:
  virtual void Pick(std::function<void(const std::string& file)> picked);  // "": none
  virtual void Save(const std::string& name, const std::string& png,
                    std::function<void(const std::string& error)> saved);  // "": it is there

  static std::string Folder();  // of the desktop

 private:
  std::string last;
};
}  // namespace platform
