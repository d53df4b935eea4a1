#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/service.h"

namespace platform {
// Reminders outside the game. A desktop has none.
class Notifications : public StartedService<Notifications> {
 public:
  struct Content {
    std::string category, title, text, smallIcon, largeIcon;
  };
  struct Pending {
    std::string id;
    Content content;
  };

  std::function<void(const Content&)> opened;  // the player came into the game by it

  virtual void Schedule(const Content& content, int seconds) {}
  virtual void ListPending(std::function<void(const std::vector<Pending>&)> answered) { answered({}); }
  virtual void Cancel(const std::string& id) {}
  virtual void CancelAll() {}
  virtual void ClearDelivered() {}  // from the device's list
};
}  // namespace platform
