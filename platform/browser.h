#pragma once
#include <string>

#include "platform/service.h"

namespace platform {
// The system's web browser.
class Browser : public Service<Browser> {
 public:
  virtual void Open(const std::string& address);
};
}  // namespace platform
