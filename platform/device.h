#pragma once
#include <string>

#include "platform/service.h"

namespace platform {
// Describes the device that the game runs on.
class Device : public Service<Device> {
 public:
  virtual std::string Platform() const { return "Linux"; }
  virtual std::string Model() const;
  virtual std::string Language() const;  // A code such as "en", or empty if unknown.
  virtual float Dpi() const;             // Returns 0 if unknown.
  virtual bool HasTouchScreen() const;
  virtual bool IsOnBattery() const;
  // Measures the seconds that a race frame takes at the highest quality. Returns 0 without a screen.
  virtual float TimeTestFrame() const;
};
}  // namespace platform
