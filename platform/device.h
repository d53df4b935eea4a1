#pragma once
#include <string>

#include "platform/service.h"

namespace platform {
// What the game runs on.
class Device : public Service<Device> {
 public:
  virtual std::string Platform() const { return "Linux"; }
  virtual std::string Model() const;
  virtual std::string Language() const;  // "en", "fr" ..; empty: not known
  virtual float Dpi() const;             // of the screen; 0: not known
  // Seconds for a frame of a race at the highest quality, measured now; 0: there is no screen to draw on.
  virtual float TimeTestFrame() const;
};
}  // namespace platform
