#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// What a phone asks its owner before the game may do it. A desktop asks nothing.
class Permissions : public Service<Permissions> {
 public:
  enum Answer { kGranted, kDenied, kDeniedForGood };
  static constexpr const char* kStorage = "android.permission.WRITE_EXTERNAL_STORAGE";
  virtual bool IsGranted(const std::string& permission) { return true; }
  virtual void Ask(const std::string& permission, std::function<void(Answer)> answered) {
    answered(kGranted);
  }
};
}  // namespace platform
