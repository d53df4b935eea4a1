#pragma once
#include <string>

#include "platform/service.h"

namespace platform {
// Hands something to the other programs of the device. A desktop has no list of them.
class Sharing : public Service<Sharing> {
 public:
  virtual bool Share(const std::string& text, const std::string& png) { return false; }  // false: it can't
};
}  // namespace platform
