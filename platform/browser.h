#pragma once
#include <string>

#include "platform/service.h"

namespace platform {
// The system's web browser.
class Browser : public Service<Browser> {
 public:
  virtual void Open(const std::string& address);
  // The address of a page that content/links.json names. Where it is empty, the game shows no link.
  virtual std::string AddressOf(const std::string& page) const;
};
}  // namespace platform
