#pragma once
#include <functional>
#include <string>

#include "platform/service.h"

namespace platform {
// The permissions that a phone asks its owner for. A desktop grants them all.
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
