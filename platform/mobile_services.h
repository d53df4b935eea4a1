#pragma once
#include "platform/service.h"

namespace platform {
// The layer of a phone's system that ads, notifications, game services and sharing are reached through. The
// desktop needs none, so it is ready as soon as it is asked to start.
class MobileServices : public StartedService<MobileServices> {
 public:
  void Start() override { state = kReady; }
};
}  // namespace platform
