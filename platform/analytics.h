#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "platform/service.h"

namespace platform {
// Sends analytics events to the game's server. Without a server they are dropped.
class Analytics : public Service<Analytics> {
 public:
  using Values = std::vector<std::pair<std::string, std::variant<std::string, int, float>>>;
  virtual void Send(const std::string& event, const Values& values = {});
};
}  // namespace platform
